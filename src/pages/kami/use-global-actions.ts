import { formPost } from '@/api/request'
import { confirm, showActionSheet, showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { reloading } from '@/utils/request/reloading'
import { useDangerousOperation } from '@/utils/account/danger'
import type { Selection } from '@/utils/list/selection'

const clearings = [
  { text: '清空所有卡密', keys: '所有' },
  { text: '清空已使用卡密', keys: '所有已使用' },
  { text: '清空未使用卡密', keys: '所有未使用' },
  { text: '清空已过期卡密', keys: '所有已过期' },
]

/** Clears or unbinds the keys of the whole account, whatever the list shows. */
export function useGlobalActions(selection: Selection, reload: (page?: number) => unknown) {
  const dangerously = useDangerousOperation()
  const post = reloading(formPost, startOver)

  /** Chosen keys may be gone with the others. */
  function startOver() {
    selection.leave()
    void reload(1)
  }

  function clear(type: number) {
    const keys = clearings[type]?.keys
    return dangerously(
      {
        ask: () =>
          confirm(`确定要清空${keys}卡密吗？清空后将进入回收站，30天后自动清除！`, {
            title: '清空卡密',
            confirmText: '继续清空',
          }),
        message: `清空${keys}卡密并移入回收站，此操作不可撤销。`,
        purpose: 'kami_clear',
        slideTicket: false,
      },
      danger_ticket =>
        attempt(post('kami_clear', { type, danger_ticket }), { loading: '正在清空...', network: '请求失败' }),
    )
  }

  const unbindAll = () =>
    dangerously(
      {
        ask: () => confirm('确定要解绑当前账号下的所有卡密吗？此操作不可恢复！', { title: '危险操作提示' }),
        message: '解绑当前账号下的所有卡密，此操作不可恢复。',
        purpose: 'kami_unbind_all',
        slideTicket: false,
      },
      danger_ticket =>
        attempt(post('kami_unbind_all', { danger_ticket }), { loading: '正在解绑...', network: '请求失败' }),
    )

  return async function openGlobalActionSheet() {
    const chosen = await showActionSheet([...clearings.map(clearing => clearing.text), '解绑所有卡密'])
    if (chosen === undefined) return
    const reply = await (chosen < clearings.length ? clear(chosen) : unbindAll())
    if (!reply) return
    showToast({ title: reply.msg })
    startOver()
  }
}
