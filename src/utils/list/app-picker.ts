import { reactive, ref } from 'vue'
import { readAppChoices, type AppChoice } from '@/api/apps/apps'
import { queryGet } from '@/api/request'
import { showToast, whileLoading } from '@/platform/dialogs'
import { onLoad, onPullDownRefresh, useLater } from '@/platform/pages'

const RETRY_MS = 3000

type AppsRequest = () => Promise<{ code: number, msg: string, data?: unknown }>

/**
 * The applications to choose from, and the one that a list is narrowed to; 0 stands for all. Without them a page still
 * works for all, and they come once a lost network is back.
 *
 *     const apps = useAppFilter(() => keys.loadList(1))
 *     <AppStrip :apps="apps.appList" :selected="apps.appId" @select="apps.select" />
 */
export function useAppFilter(onSelect: () => unknown = () => {}, request: AppsRequest = () => queryGet('app_list', {}), when: (load: () => unknown) => void = onLoad) {
  const appList = ref<AppChoice[]>([])
  const appId = ref(0)
  const later = useLater()
  let known = false
  let forgetRetry = () => {}

  /** Gives the words for why they didn't come. */
  async function loadApps() {
    forgetRetry()
    const reply = await request().catch(() => undefined)
    if (!reply) forgetRetry = later(RETRY_MS, loadApps)
    if (reply?.code !== 0) return reply?.msg || '应用列表加载失败，请重试'
    appList.value = readAppChoices(reply.data)
    known = true
  }
  when(loadApps)
  onPullDownRefresh(loadApps)

  return reactive({
    appList,
    appId,
    select(id: number) {
      appId.value = id
      onSelect()
    },
    /** For a tap that needs them: asks again when they haven't come, and says so when they still don't. */
    async ensure() {
      if (!known) showToast({ title: await whileLoading(loadApps()) })
      return known
    },
  })
}
