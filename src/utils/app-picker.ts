import { ref } from 'vue'
import type { AppRecord } from '@/api/apps'
import { queryGet } from '@/api/request'
import { onLoad, onPullDownRefresh } from '@/platform/pages'

/** The developer's applications, to choose one from. Without them a page still works for all. */
export function useAppList() {
  const appList = ref<AppRecord[]>([])
  async function loadApps() {
    const reply = await queryGet('app_list', {}).catch(() => undefined)
    if (reply?.code === 0) appList.value = reply.data?.list ?? []
  }
  onLoad(loadApps)
  onPullDownRefresh(loadApps)
  return appList
}
