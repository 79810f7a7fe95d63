/*
 * Checks the connection in steps and turns the outcome into line states and one message.
 * startDiagnosis tests the phone's network first, and only if that holds does it probe the
 * internet and the service, side by side. Their answers land in the shared diagnosis object, from
 * which the computed lines and the text follow. Each start takes a new run number, so answers from
 * an earlier run are dropped.
 */
import { computed, reactive } from 'vue'
import { fetchAppConfig } from '@/api/system/app-config'
import { INTERNET_PROBE } from '@/api/config'
import { networkType } from '@/platform/device'
import { isReachable } from '@/platform/http'

export type CheckStatus = 'pending' | 'success' | 'error'
type Checks = Record<'local' | 'internet' | 'server', CheckStatus>

const TIMEOUT_MS = 5000

/** Finds out where the way to the service is broken: in the phone, on the internet or at the service. */
export function useDiagnosis() {
  const diagnosis = reactive<Checks>({ local: 'pending', internet: 'pending', server: 'pending' })
  let run = 0

  async function startDiagnosis() {
    const own = ++run
    // Writes only while its own run is the latest: if run 1 answers after run 2 has started, 1 no
    // longer equals 2 and nothing changes.
    const set = (checks: Partial<Checks>) => own === run && Object.assign(diagnosis, checks)
    set({ local: 'pending', internet: 'pending', server: 'pending' })
    if (!(await succeeds(async () => (await networkType()) !== 'none')))
      return set({ local: 'error', internet: 'error', server: 'error' })
    set({ local: 'success' })
    // Neither probe is awaited, so startDiagnosis resolves while both may still be pending.
    void isReachable(INTERNET_PROBE, TIMEOUT_MS).then(ok => set({ internet: ok ? 'success' : 'error' }))
    void succeeds(async () => (await fetchAppConfig())?.server_status === 'running').then(ok =>
      set({ server: ok ? 'success' : 'error' }),
    )
  }

  // An error at either end outweighs a pending other end; success needs both.
  const between = (one: CheckStatus, other: CheckStatus): CheckStatus =>
    one === 'error' || other === 'error' ? 'error' : one === 'success' && other === 'success' ? 'success' : 'pending'

  return {
    diagnosis,
    startDiagnosis,
    lineLocalInternet: computed(() => between(diagnosis.local, diagnosis.internet)),
    lineInternetServer: computed(() => between(diagnosis.internet, diagnosis.server)),
    result: computed(() => explain(diagnosis)),
  }
}

/**
 * A check that throws counts as failed, so a request that breaks off gives 'error' and not a
 * status stuck at 'pending'.
 */
async function succeeds(check: () => Promise<boolean>) {
  try {
    return await check()
  } catch {
    return false
  }
}

/**
 * The nearest fault is named first, so the order of the cases matters. With the server failed and
 * the internet pending, the text stays at "checking" until the internet has its answer.
 */
function explain({ local, internet, server }: Checks): { status: CheckStatus; title: string; desc: string } {
  if (local === 'error')
    return { status: 'error', title: '本机网络异常', desc: '本机未连接网络，请检查设备网络设置后重试' }
  if (internet === 'error')
    return {
      status: 'error',
      title: '互联网连接异常',
      desc: '本机网络正常，但无法访问互联网，请检查路由器或运营商网络',
    }
  // While the internet is still being tested nobody can say whose fault it is.
  if (server === 'error' && internet === 'success')
    return {
      status: 'error',
      title: '服务器连接异常',
      desc: '本机和互联网连接正常，但无法连接到服务器，请稍后再试或检查服务器状态',
    }
  if (local === 'success' && internet === 'success' && server === 'success')
    return { status: 'success', title: '网络连接正常', desc: '所有网络检测均通过，请尝试重新连接' }
  return { status: 'pending', title: '检测中', desc: '正在检测网络状态，请稍候...' }
}
