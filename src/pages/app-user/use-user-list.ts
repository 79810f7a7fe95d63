/*
 * Builds the state of a user list from shared pieces for filtering by app, searching, paging and
 * selecting. The chosen app and the keyword are read anew for each page request, and a page that
 * arrives updates the check support and trims the selection. A reply with the app list is kept
 * once it succeeds, and a list opened for one app checks that app's id against it.
 */
import { computed, reactive, ref, watch } from 'vue'
import { readAppChoice } from '@/api/apps/apps'
import { readCheckSupport, readEndUser } from '@/api/apps/end-users'
import type { ApiReply } from '@/api/operations'
import { readList } from '@/api/read'
import { showFailure, showToast } from '@/platform/dialogs'
import { onLoad, onPullDownRefresh, useLater, usePage } from '@/platform/pages'
import { useAppFilter } from '@/utils/list/app-picker'
import { useSearch } from '@/utils/list/list-search'
import { usePagedList } from '@/utils/list/paged-list'
import { useSelection } from '@/utils/list/selection'
import { backOrHome } from '@/utils/page/navigation'
import { get } from './requests'

/** The users that are shown, what they are narrowed by, and which of them are open or chosen. */
export function useUserList() {
  const { appid = '', name: scopedAppName = '' } = usePage().query
  // A missing, non-numeric or negative appid becomes 0, which skips the check in loadApps.
  const scopedAppId = Math.max(0, Number.parseInt(appid) || 0)
  const later = useLater()
  const support = ref(readCheckSupport({}))
  const expandedUids = reactive(new Set<number>())

  let knownApps: ApiReply<'app_user_apps'> | undefined
  async function loadApps() {
    if (knownApps) return knownApps
    const reply = await get('app_user_apps', {})
    if (reply.code !== 0) {
      showFailure(reply.msg || '操作失败')
      return reply
    }
    support.value = readCheckSupport(reply.data)
    if (scopedAppId && !readList(reply.data?.list, readAppChoice).some(app => app.id === scopedAppId)) {
      showToast({ title: '应用不存在或无权限' })
      later(800, backOrHome)
    }
    // Only a successful reply is remembered, so after a failure the next call asks again.
    return (knownApps = reply)
  }

  // The reload is wrapped in a function because users is declared further down and can't be read
  // yet.
  const apps = useAppFilter((): unknown => users.loadList(1), loadApps)
  apps.appId = scopedAppId
  const currentAppName = computed(() => apps.appList.find(app => app.id === apps.appId)?.name ?? scopedAppName)

  const { search, searchEvents } = useSearch({ keyword: '' })
  const users = usePagedList(
    (page, pagesize, signal) =>
      get('appuser_list', { appid: apps.appId, page, pagesize, keyword: search.keyword }, { signal }),
    {
      read: readEndUser,
      refused: '操作失败',
      onPage({ data }) {
        support.value = readCheckSupport(data)
        // Ids that users.list doesn't hold are dropped, so nobody stays selected without a row.
        selection.selectedIds = selection.selectedIds.filter(id => users.list.some(({ uid }) => uid === id))
      },
    },
  )
  const selection = useSelection((): { uid: number }[] => users.list)
  // A refresh in the background keeps what is ticked and open.
  watch(
    () => users.loading,
    loading => {
      // Only the end of a load without a failure goes on to clear; a failed one leaves ticks and
      // open cards alone.
      if (loading || users.failure) return
      selection.selectedIds = []
      expandedUids.clear()
    },
  )

  onLoad(() => users.loadList())
  onPullDownRefresh(() => users.loadList(1))

  /** In batch mode, a tap on a card's header selects it. */
  function tapCard(uid: number) {
    // Outside batch mode, delete tells whether the card was open, so one call closes it or leads
    // to opening it.
    if (selection.batchMode) selection.toggleSelect(uid)
    else if (!expandedUids.delete(uid)) expandedUids.add(uid)
  }

  return { scopedAppId, apps, currentAppName, support, search, searchEvents, users, selection, expandedUids, tapCard }
}
