/*
 * Runs batch edits on a reseller's card keys: banning, deleting, exporting, shifting time and
 * setting an expiry. An entry of the action sheet asks for confirmation, opens a form or submits
 * straight away, and the batch edits meet in submitBatch. That holds the `once` lock, hands the
 * fields to send and then settles the form and the selection. An expiry edit of a single key calls
 * send directly and so leaves form and selection alone. The ids are taken from the live selection,
 * which has to stay filled until the fields are built.
 */
import { reactive, ref } from 'vue'
import { CardKeyBatchAction, type CardKeyTimeUnit, type KeyBatchFields } from '@/api/keys/card-keys'
import { recordReader } from '@/api/read'
import { DELETE_KEYS, type AgentBatchFields } from '@/api/resellers/resellers'
import { showActionSheet, showToast } from '@/platform/dialogs'
import { askFirst, developerPost } from '@/utils/agent/developer'
import { attempt, attemptCarefully } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { reloading } from '@/utils/request/reloading'
import { typedCount } from '@/utils/text/typed-number'
import { TEXTS, TIME_UNITS, type Reach } from './key-requests'

const { ban, unban, exportSelected, exportAll, addTime, addTimeToAll, subtractTime, subtractTimeFromAll, setExpiry } =
  CardKeyBatchAction
const readExport = recordReader({ content: '', count: 0 })

/** Works on the chosen keys of a reseller, or on all of them. The batch mode stays on afterwards. */
export function useAgentBatch({ agent_uid, allKeys, selection, reload }: Reach) {
  // Undefined while no form is open. The 'export' value is set by a reply, not by the menu, to
  // show its content.
  const form = ref<'time' | 'expire' | 'export'>()
  // Scope 0 means the chosen keys and 1 all keys. The amount stays the typed text until
  // submitBatchTime parses it.
  const time = reactive({ subtracts: false, scope: 0 as 0 | 1, unit: 'day' as CardKeyTimeUnit, amount: '1' })
  const exported = ref(readExport({}))
  const { busy, once } = useOnce()

  const ids = () => JSON.stringify(selection.selectedIds)
  const someChosen = () => selection.joinedIds('请先选择卡密') !== ''

  /** Adding or deducting time must not run twice; the other edits are safe to repeat. */
  function send(change: AgentBatchFields) {
    const fields = { agent_uid, ...change }
    // submitBatchTime sets km_time, and its presence is what picks the careful path here.
    if (change.km_time) return attemptCarefully(developerPost, 'app_agent_kami_batch', fields, { ...TEXTS, reload })
    const post = reloading(developerPost, () => {
      // Deselect keys that may have been deleted.
      if (change.aid === DELETE_KEYS) selection.selectedIds = []
      reload()
    })
    return attempt(post('app_agent_kami_batch', fields), TEXTS)
  }

  const submitBatch = (fields: AgentBatchFields) =>
    once('batch', async () => {
      const reply = await send(fields)
      // Without a reply this leaves the form and the exported content as they were, so the user
      // can try again.
      if (!reply) return
      // The type in the reply decides, not the action sent, so both export actions share this
      // branch.
      if (reply.data?.type === 'export') {
        exported.value = readExport(reply.data)
        form.value = 'export'
      } else {
        showToast({ title: reply.msg || '操作成功', icon: 'success' })
        form.value = undefined
      }
      selection.selectedIds = []
      reload()
    })

  async function changeChosen(aid: AgentBatchFields['aid'], verb: string, title = '确认批量操作') {
    if (
      someChosen() &&
      (await askFirst(title, `确定要${verb}选中的 ${selection.selectedIds.length} 个卡密吗？`, {
        danger: aid !== unban,
      }))
    )
      await submitBatch({ aid, ids: ids() })
  }

  function openTime(subtracts: boolean, scope: 0 | 1) {
    // Adding to or deducting from all keys needs no selection; scope 0 stops here when nothing is
    // chosen.
    if (!scope && !someChosen()) return
    // Unit and amount aren't assigned, so they keep what was entered last time.
    Object.assign(time, { subtracts, scope })
    form.value = 'time'
  }

  const batchActions: Record<string, () => unknown> = {
    改为封禁: () => changeChosen(ban, '封禁'),
    改为激活: () => changeChosen(unban, '激活'),
    删除选中: () => changeChosen(DELETE_KEYS, '删除'),
    导出选中: () => someChosen() && submitBatch({ aid: exportSelected, ids: ids() }),
    导出全部: async () =>
      (await askFirst('确认导出全部', '确定要导出该代理的全部卡密吗？')) && submitBatch({ aid: exportAll }),
    加时选中: () => openTime(false, 0),
    加时全部: () => openTime(false, 1),
    扣时选中: () => openTime(true, 0),
    扣时全部: () => openTime(true, 1),
    指定到期: () => someChosen() && (form.value = 'expire'),
  }

  async function openBatchActionSheet() {
    const place = await showActionSheet(Object.keys(batchActions))
    // Keys and values of the table have the same order, so place 2 runs 删除选中. Without a place, -1
    // finds nothing and no action runs.
    Object.values(batchActions)[place ?? -1]?.()
  }

  async function submitBatchTime() {
    const { subtracts, scope, unit } = time
    const amount = typedCount(time.amount)
    // An amount of 0 stops here too, before any question is asked.
    if (!amount) return showToast({ title: '请输入有效的时间额度' })
    const change = `${subtracts ? '扣除' : '增加'} ${amount} ${TIME_UNITS.find(({ value }) => value === unit)?.label}`
    // Only a change to all keys is confirmed. For chosen keys the selection is checked again,
    // since it may have changed while the form was open.
    const goesOn = scope
      ? await askFirst(subtracts ? '批量扣时' : '批量加时', `确定要为${allKeys}全部卡密${change}吗？`, {
          danger: subtracts,
        })
      : someChosen()
    // Deducting with scope 1 gives subtractTimeFromAll, adding with scope 0 gives addTime.
    const aid = subtracts ? (scope ? subtractTimeFromAll : subtractTime) : scope ? addTimeToAll : addTime
    if (goesOn) await submitBatch({ aid, ids: ids(), amount, km_time: unit })
  }

  /** A single key's expiry is sent as a batch of one, without touching the selection. */
  async function submitEndTimeEdit({ id }: { id: number }, change: KeyBatchFields) {
    const reply = await send({ ids: JSON.stringify([id]), ...change })
    if (reply) showToast({ title: '修改成功', icon: 'success' })
    return reply !== undefined
  }

  return reactive({
    form,
    time,
    exported,
    busy,
    openBatchActionSheet,
    submitBatchTime,
    submitEndTimeEdit,
    submitBatchExpire: (amount1: string) => submitBatch({ aid: setExpiry, ids: ids(), amount1 }),
    deleteBatch: () => changeChosen(DELETE_KEYS, '删除', '确认批量删除'),
    close: () => (form.value = undefined),
  })
}
