import type { DeviceBanRecord } from '@/api/keys/key-tools'
import { formPost } from '@/api/request'
import type { FieldEdit } from '@/components/form/field-editor.vue'
import { confirm, confirmOperation, dangerQuestion, showActionSheet, showToast } from '@/platform/dialogs'
import { vibrate } from '@/platform/haptics'
import type { Selection } from '@/utils/list/selection'
import { attempt, attemptCarefully } from '@/utils/request/attempt'
import { reloading } from '@/utils/request/reloading'
import { isBanHours } from './ban-hours'

const WORKING = { loading: '操作中...' }
const HOURS_FIELD = { inputType: 'number', confirmText: '确定' } as const

const durationText = (typed: string) => (Number(typed) === 0 ? '永久封禁' : `${typed}小时`)

function checkHours(typed: string) {
  const valid = isBanHours(typed)
  if (!valid) showToast({ title: '请输入有效的小时数' })
  return valid
}

/** Vibrates when the user confirms. */
async function agreed(answer: Promise<boolean>) {
  if (await answer) vibrate('light')
  return answer
}

/** What can be done to one ban from its card, and to the chosen ones. */
export function useBanOperations(selection: Selection, reload: () => unknown, edit: (edit: FieldEdit) => void) {
  const post = reloading(formPost, reload)

  /** Tells whether it succeeded. */
  async function finish(sent: Promise<{ msg: string } | undefined>, done?: string) {
    const reply = await sent
    if (!reply) return false
    showToast({ title: done ?? reply.msg, icon: 'success' })
    void reload()
    return true
  }

  async function finishBatch(sent: Promise<{ msg: string } | undefined>) {
    const done = await finish(sent)
    if (done) selection.leave()
    return done
  }

  async function openBatchActionSheet() {
    const ids = selection.joinedIds('请先选择设备')
    const count = selection.selectedIds.length
    const chosen = ids ? await showActionSheet(['批量解封', '批量删除', '批量加时']) : undefined
    if (chosen === 0 && (await agreed(confirm(`确定要解封选中的 ${count} 个设备吗？`, { title: '批量解封' }))))
      await finishBatch(attempt(post('kami_device_batch', { action: 'unban', ids }), WORKING))
    if (
      chosen === 1 &&
      (await agreed(
        confirmOperation(dangerQuestion('批量删除设备记录', `确定要删除选中的 ${count} 条记录吗？删除后不可恢复！`)),
      ))
    )
      await finishBatch(attempt(post('kami_device_batch', { action: 'delete', ids }), WORKING))
    if (chosen === 2)
      edit({
        ...HOURS_FIELD,
        title: '批量加时',
        desc: `将为 ${count} 个封禁中的设备增加时长`,
        placeholder: '输入增加的小时数',
        value: '',
        save: async add_time =>
          checkHours(add_time) &&
          finishBatch(
            attemptCarefully(
              formPost,
              'kami_device_batch',
              { action: 'addtime', ids, add_time },
              { ...WORKING, reload },
            ),
          ),
      })
  }

  return {
    openBatchActionSheet,

    async unbanDevice({ id }: DeviceBanRecord) {
      if (await agreed(confirm('确定要解封该设备吗？', { title: '确认解封' })))
        await finish(attempt(post('kami_device_unban', { id }), { ...WORKING, refused: '解封失败' }), '解封成功')
    },

    async deleteDevice({ id }: DeviceBanRecord) {
      if (!(await agreed(confirmOperation(dangerQuestion('删除设备记录', '确定要删除该封禁记录吗？删除后不可恢复！')))))
        return
      if (
        await finish(
          attempt(post('kami_device_delete', { id }), { loading: '删除中...', refused: '删除失败' }),
          '删除成功',
        )
      )
        selection.drop([id])
    },

    showRebanDialog: ({ id }: DeviceBanRecord) =>
      edit({
        ...HOURS_FIELD,
        title: '封禁设备',
        desc: '设置封禁时长，0为永久封禁',
        placeholder: '封禁时长（小时）',
        value: '24',
        async save(ban_time) {
          if (Number(ban_time) < 0) {
            showToast({ title: '封禁时长不能小于0' })
            return false
          }
          return (
            checkHours(ban_time || '0') &&
            (await agreed(confirm(`确定要封禁该设备 ${durationText(ban_time)} 吗？`, { title: '确认封禁' }))) &&
            finish(attempt(post('kami_device_reban', { id, ban_time }), WORKING))
          )
        },
      }),

    showAddtimeDialog: ({ id }: DeviceBanRecord) =>
      edit({
        ...HOURS_FIELD,
        title: '增加封禁时长',
        placeholder: '增加小时数',
        value: '',
        save: async add_time =>
          checkHours(add_time) &&
          (await agreed(confirm(`确定为该设备增加 ${durationText(add_time)} 吗？`, { title: '确认加时' }))) &&
          finish(attemptCarefully(formPost, 'kami_device_addtime', { id, add_time }, { ...WORKING, reload })),
      }),

    editReason: ({ id, reason: value }: DeviceBanRecord) =>
      edit({
        title: '修改封禁原因',
        placeholder: '输入封禁原因',
        maxlength: 100,
        value,
        save: reason =>
          finish(
            attempt(post('kami_device_edit_reason', { id, reason }), { loading: '保存中...', refused: '修改失败' }),
            '修改成功',
          ),
      }),
  }
}

export type BanOperations = ReturnType<typeof useBanOperations>
