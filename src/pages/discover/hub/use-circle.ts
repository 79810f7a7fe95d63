import { computed, ref } from 'vue'
import { readFriend, readGroupSummary, readPresence, type FriendSort } from '@/api/community/community'
import { readList, readNumber } from '@/api/read'
import { queryGet } from '@/api/request'
import { showActionSheet } from '@/platform/dialogs'
import { onShow } from '@/platform/pages'
import { loadUserInfo } from '@/utils/account/account'
import { needsRecord, orEmpty } from '@/utils/request/loaded'
import { useRemote } from './use-remote'

export type Circle = ReturnType<typeof useCircle>

const SORTS: { label: string; value: FriendSort }[] = [
  { label: '最近消息', value: 'recent' },
  { label: '在线优先', value: 'online' },
  { label: '昵称排序', value: 'name' },
]

/** The user's friends, his groups, those recommended to him, and his own presence. */
export function useCircle() {
  const friends = useRemote(
    ({ list, recommend_list, recommend, group_create_allowed, group_create_entry_visible }) => ({
      list: readList(list, readFriend),
      recommended: readList(Array.isArray(recommend_list) ? recommend_list : [recommend], readFriend),
      canCreateGroup: readNumber(group_create_allowed ?? 1) === 1,
      groupCreateEntryVisible: readNumber(group_create_entry_visible ?? 1) === 1,
    }),
  )
  const groups = useRemote(({ list }) => readList(list, readGroupSummary))
  const recommendedGroups = useRemote(({ list }) => readList(list, readGroupSummary))
  const presence = useRemote(data => readPresence({ recommend_enabled: 1, ...data }))

  const friendSortIndex = ref(0)
  const sortLabel = computed(() => SORTS[friendSortIndex.value]?.label)

  const loadFriendUsers = () =>
    friends.load(() => queryGet('chat_friend_list', { sort: SORTS[friendSortIndex.value]?.value ?? 'recent' }))
  const loadGroupList = () => groups.load(() => queryGet('group_list', {}))
  const loadRecommendedGroups = () => recommendedGroups.load(() => queryGet('group_recommend_list', {}))
  /** Only the first reply may be empty: a later one must not turn what is known back into defaults. */
  const loadPresence = () =>
    presence.load(async () => {
      const reply = await queryGet('chat_presence', {})
      return presence.state === 'loaded' ? needsRecord(reply) : orEmpty(reply)
    })
  const loadCircle = () =>
    void Promise.all([
      loadFriendUsers(),
      loadGroupList(),
      loadRecommendedGroups(),
      loadPresence(),
      loadUserInfo({ quiet: true }),
    ])
  onShow(loadCircle)

  async function chooseSort() {
    const chosen = await showActionSheet(
      SORTS.map(({ label }) => label),
      { title: '好友排序方式' },
    )
    if (chosen === undefined) return
    friendSortIndex.value = chosen
    await loadFriendUsers()
  }

  /** The recommended ones, then the friends; each once. */
  const topUsers = computed(() => {
    const { recommended, list } = friends.value
    return [...recommended, ...list]
      .map((person, place) => ({ ...person, recommended: place < recommended.length }))
      .filter(({ uid }, place, all) => uid && all.findIndex(other => other.uid === uid) === place)
  })

  return {
    friends,
    groups,
    recommendedGroups,
    presence,
    topUsers,
    sortLabel,
    chooseSort,
    loadFriendUsers,
    loadGroupList,
    loadPresence,
    loadCircle,
  }
}
