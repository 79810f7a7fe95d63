import { ref } from 'vue'
import { readAdminGiftRecord, type AdminGiftFilter, type AdminGiftRecord } from '@/api/rewards/admin-gifts'
import { isRecord, readNumber } from '@/api/read'
import { formPost, queryGet } from '@/api/request'
import { showFailure, showToast } from '@/platform/dialogs'
import { useEvent } from '@/platform/events'
import { onPullDownRefresh, onShow, usePage } from '@/platform/pages'
import { signedInOrTold } from '@/utils/account/ensure-login'
import { usePagedList } from '@/utils/list/paged-list'
import { isAlreadySigned } from '@/utils/notices/gift-texts'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { reloading } from '@/utils/request/reloading'

const network = '网络错误，请稍后重试'

export const formatGiftValue = ({ gift_value_text, gift_type_label, gift_type }: AdminGiftRecord) =>
  gift_value_text || gift_type_label || gift_type || '礼品'
export const displayTime = ({ pending_sign, addtime, signed_at, deliver_time }: AdminGiftRecord) =>
  (pending_sign ? addtime : signed_at || deliver_time || addtime) || '-'

export function useGiftRecords() {
  const page = usePage()
  const statusFilter = ref<AdminGiftFilter>('all')
  /** The row whose delete action is open. */
  const swipedId = ref(0)

  /** The list needs numeric row ids, but a gift's id may be any text. */
  const ids = new Map<unknown, number>()
  function read(row: unknown) {
    const record = readAdminGiftRecord(row)
    const id = ids.get(record.receive_id || row) ?? ids.size + 1
    ids.set(record.receive_id || row, id)
    return { ...record, id }
  }

  async function request(page: number, pagesize: number, signal: AbortSignal) {
    const reply = await queryGet(
      'app_admin_gift_records',
      { page, pagesize, status_filter: statusFilter.value },
      { signal },
    )
    if (!isRecord(reply.data)) return { ...reply, code: reply.code || 1 }
    // Trust the total even if the service says that there are no more.
    const listed: number = (page > 1 ? records.list.length : 0) + (reply.data.list?.length ?? 0)
    return {
      ...reply,
      data: { ...reply.data, has_more: reply.data.has_more === true || listed < readNumber(reply.data.total) },
    }
  }
  const records = usePagedList<ReturnType<typeof read>>(request, {
    read,
    limit: 20,
    grow: 'scroll',
    refused: '礼品记录加载失败',
    network,
  })

  async function loadRecords() {
    swipedId.value = 0
    if (signedInOrTold()) await records.loadList()
  }
  onShow(loadRecords)
  onPullDownRefresh(loadRecords)
  // A gift's popup may have come, and been signed, over this very list.
  useEvent('admin-gift-receipt-closed', () => void (page.shown && loadRecords()))

  function succeed(title: string) {
    showToast({ title, icon: 'success' })
    void loadRecords()
  }

  const { once, running } = useOnce()
  const signingId = ref('')

  const signGift = (record: ReturnType<typeof read>) =>
    once('sign', async () => {
      signingId.value = record.receive_id
      const reply = await formPost('app_admin_gift_sign', { receive_id: record.receive_id }).catch(() => undefined)
      signingId.value = ''
      if (!reply) return showToast({ title: network })
      if (reply.code !== 0 && !isAlreadySigned(reply)) return showFailure(reply.msg || '签收失败，请稍后重试')
      Object.assign(record, { status: 1, status_text: '已到账', pending_sign: false })
      succeed((reply.code === 0 && reply.msg) || '礼品已到账')
    })

  const post = reloading(formPost, loadRecords)

  const deleteTarget = ref<AdminGiftRecord>()
  const deleteGift = () =>
    once('delete', async () => {
      if (!deleteTarget.value) return
      if (
        !(await attempt(post('app_admin_gift_delete', { receive_id: deleteTarget.value.receive_id }), {
          refused: '删除失败，请稍后重试',
          network,
        }))
      )
        return
      deleteTarget.value = undefined
      succeed('已删除')
    })

  const clearDialogVisible = ref(false)
  const clearReceivedRecords = () =>
    once('clear', async () => {
      const reply = await attempt(post('app_admin_gift_delete', { clear_received: 1 }), {
        refused: '清理失败，请稍后重试',
        network,
      })
      if (!reply) return
      clearDialogVisible.value = false
      succeed(`已清理 ${readNumber(reply.data?.count)} 条记录`)
    })

  return {
    records,
    statusFilter,
    swipedId,
    running,
    loadRecords,
    signingId,
    signGift,
    deleteTarget,
    deleteGift,
    clearDialogVisible,
    clearReceivedRecords,
  }
}
