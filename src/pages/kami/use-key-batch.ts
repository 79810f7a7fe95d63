import { ref } from 'vue'
import { CardKeyBatchAction, type KeyBatchFields } from '@/api/keys/card-keys'
import { formPost } from '@/api/request'
import { confirm, showActionSheet, showToast } from '@/platform/dialogs'
import { attempt, attemptCarefully } from '@/utils/request/attempt'
import { reloading } from '@/utils/request/reloading'
import type { Selection } from '@/utils/list/selection'

export type BatchForm = 'add' | 'subtract' | 'expire' | 'device' | 'export'

const { ban, unban, unbind, kick } = CardKeyBatchAction
const batchActions: { text: string; form?: BatchForm; aid?: KeyBatchFields['aid']; verb?: string }[] = [
  { text: '批量加时', form: 'add' },
  { text: '批量扣时', form: 'subtract' },
  { text: '指定到期', form: 'expire' },
  { text: '修改设备数限制', form: 'device' },
  { text: '导出卡密', form: 'export' },
  { text: '批量解绑', aid: unbind, verb: '解绑' },
  { text: '批量踢下线', aid: kick, verb: '踢下线' },
  { text: '批量封禁', aid: ban, verb: '封禁' },
  { text: '批量解封', aid: unban, verb: '解封' },
]

/** Works on the chosen keys: at once, or through the form that is open. */
export function useKeyBatch(selection: Selection, reload: (page?: number) => unknown) {
  const form = ref<BatchForm>()
  const selectedIds = () => selection.joinedIds('请先选择卡密')

  /** Sends a batch edit; tells whether the service has carried it out. */
  async function send(fields: KeyBatchFields) {
    const texts = { loading: '正在处理...', network: '请求失败' }
    // Adding or deducting time must not run twice; the other edits are safe to repeat.
    const reply = await (fields.km_time
      ? attemptCarefully(formPost, 'kami_batch_edit', fields, { ...texts, reload })
      : attempt(reloading(formPost, reload)('kami_batch_edit', fields), texts))
    if (reply) showToast({ title: reply.msg })
    return reply !== undefined
  }

  /** The same for what ends the batch mode. */
  async function finish(fields: KeyBatchFields) {
    if (!(await send(fields))) return false
    form.value = undefined
    selection.leave()
    void reload(1)
    return true
  }

  async function openBatchActionSheet() {
    const place = await showActionSheet(batchActions.map(action => action.text))
    const action = place === undefined ? undefined : batchActions[place]
    if (!action?.aid) {
      form.value = action?.form
      return
    }
    const ids = selectedIds()
    if (ids && (await confirm(`确定要批量${action.verb}已选的 ${selection.selectedIds.length} 个卡密吗？`)))
      await finish({ aid: action.aid, ids })
  }

  return { form, send, finish, openBatchActionSheet, selectedIds }
}

export type KeyBatch = ReturnType<typeof useKeyBatch>
