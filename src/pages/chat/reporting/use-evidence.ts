/*
 * Loads the reported member's messages page by page, as evidence to choose from. Source and group
 * name the chat; changing either puts a blank list in place and loads its first page. While the
 * source is group and none is chosen, the groups found are what there is to list. Replies are
 * merged into the list that asked for them.
 */
import { computed, ref } from 'vue'
import { readEvidencePage, type CommonGroup, type EvidenceMessage } from '@/api/community/reports'
import { queryGet } from '@/api/request'
import { REPORT_TEXTS, useReportRequest } from './request'
import { messageKey } from './rules'

function blankList() {
  return {
    groups: [] as CommonGroup[],
    messages: [] as EvidenceMessage[],
    page: 1,
    hasMore: true,
    loading: false,
    error: '',
  }
}

/**
 * A `Map` keeps the first position and the last value of a key: rows 1, 2 joined with 2, 3 give 1,
 * 2, 3, with the newer row 2. Overlapping pages therefore show no duplicates.
 */
const joined = <Row>(rows: Row[], more: Row[], key: (row: Row) => unknown) => [
  ...new Map([...rows, ...more].map(row => [key(row), row])).values(),
]

/**
 * The reported member's messages in one chat, paged. Each chat has its own list, so a late reply can't fill the wrong
 * one.
 */
export function useEvidence(target_uid: number) {
  const { request } = useReportRequest()
  const source = ref<EvidenceMessage['source']>('direct')
  const group = ref<CommonGroup>()
  const shown = ref(blankList())
  const listsGroups = computed(() => source.value === 'group' && !group.value)

  async function loadEvidence() {
    // Held across the await: `shown` may have got another list by the time the reply arrives.
    const list = shown.value
    // Checked and set without an await between, so two quick calls can't fetch the same page
    // twice.
    if (list.loading || !list.hasMore) return
    Object.assign(list, { loading: true, error: '' })
    const fields = { target_uid, source: source.value, group_id: group.value?.id ?? 0, page: list.page }
    const reply = await request(() => queryGet('report_evidence', fields)).catch(() => undefined)
    list.loading = false
    // The page number isn't advanced on a failure, so the next call asks for the same page again.
    if (reply?.code !== 0) return (list.error = reply ? reply.msg || REPORT_TEXTS.refused : REPORT_TEXTS.network)
    const found = readEvidencePage(reply.data)
    Object.assign(list, {
      groups: joined(list.groups, found.groups, ({ id }) => id),
      messages: joined(list.messages, found.list, messageKey),
      page: list.page + 1,
      hasMore: found.has_more,
    })
  }

  function selectGroup(chosen?: CommonGroup) {
    group.value = chosen
    // `group` is set first, because `loadEvidence` reads it for its fields at once. The blank list
    // isn't loading, so the new request isn't held up by a running one.
    shown.value = blankList()
    return loadEvidence()
  }

  function changeSource(chosen: EvidenceMessage['source']) {
    if (chosen === source.value) return
    source.value = chosen
    // Without an argument this also clears the group, which belonged to the former source.
    return selectGroup()
  }

  return { source, group, shown, listsGroups, loadEvidence, selectGroup, changeSource }
}
