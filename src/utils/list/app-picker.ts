import { reactive, ref } from 'vue'
import { readAppChoices, type AppChoice } from '@/api/apps/apps'
import { queryGet } from '@/api/request'
import { showFailure, whileLoading } from '@/platform/dialogs'
import { onLoad, onPullDownRefresh, useLater } from '@/platform/pages'

const RETRY_MS = 3000

type AppsRequest = () => Promise<{ code: number; msg: string; data?: unknown }>

/**
 * The applications to filter a list by, and the selected one (0 for all). If they fail to load the list still works
 * unfiltered, and a network error is retried.
 *
 *     const apps = useAppFilter(() => keys.loadList(1))
 *     <AppStrip :apps="apps.appList" :selected="apps.appId" @select="apps.select" />
 */
export function useAppFilter(
  onSelect: () => unknown = () => {},
  request: AppsRequest = () => queryGet('app_list', {}),
  when: (load: () => unknown) => void = onLoad,
) {
  const appList = ref<AppChoice[]>([])
  const appId = ref(0)
  const later = useLater()
  let known = false
  let forgetRetry = () => {}

  /** Returns the error message on failure. */
  async function loadApps() {
    forgetRetry()
    const reply = await request().catch(() => undefined)
    if (!reply) forgetRetry = later(RETRY_MS, loadApps)
    if (reply?.code !== 0) return reply?.msg || '应用列表加载失败，请重试'
    appList.value = readAppChoices(reply.data)
    known = true
  }
  when(loadApps)
  // The spinner waits for the rows only.
  onPullDownRefresh(() => void loadApps())

  return reactive({
    appList,
    appId,
    select(id: number) {
      appId.value = id
      onSelect()
    },
    /** For a tap that needs the applications: loads them if they are missing, and shows a toast if that fails. */
    async ensure() {
      const failure = known ? undefined : await whileLoading(loadApps())
      if (failure) showFailure(failure)
      return known
    },
  })
}
