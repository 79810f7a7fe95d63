import { ref } from 'vue'
import type { AppRecord } from '@/api/apps'
import { queryGet } from '@/api/request'
import { onLoad, onPullDownRefresh, useLater } from '@/platform/pages'

const RETRY_MS = 3000

/** The developer's applications, to choose one from. Without them a page still works for all, and they come once a lost network is back. */
export function useAppList() {
  const appList = ref<AppRecord[]>([])
  const later = useLater()
  let forgetRetry = () => {}

  async function loadApps() {
    forgetRetry()
    const reply = await queryGet('app_list', {}).catch(() => undefined)
    // Pages find an application by its id: it must not come as a text.
    if (reply?.code === 0) appList.value = (reply.data?.list ?? []).map(app => ({ ...app, id: Number(app.id) }))
    else if (!reply) forgetRetry = later(RETRY_MS, loadApps)
  }
  onLoad(loadApps)
  onPullDownRefresh(loadApps)
  return appList
}
