import { keyState, restingState, type CardKeyRecord } from '@/api/card-keys'
import { formPost } from '@/api/request'
import type { FieldEdit } from '@/components/form/field-editor.vue'
import { confirm, showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import type { PagedList } from '@/utils/list/paged-list'

/** What can be done to one key from its card. The card shows the new value at once. */
export function useKeyOperations(keys: PagedList<CardKeyRecord>, edit: (edit: FieldEdit) => void) {
  const { running, once } = useOnce<number>()

  const toggleStatus = (key: CardKeyRecord) => once(key.id, async () => {
    const ban = key.status !== 'banned'
    const reply = await attempt(formPost('kami_toggle', { id: key.id, state: ban ? 'n' : 'y' }))
    if (!reply) return
    showToast({ title: reply.msg })
    keys.change(key, ban ? keyState('banned') : restingState(key))
  })

  const unbindDevice = (key: CardKeyRecord) => once(key.id, async () => {
    if (!await confirm('确定要解绑该卡密的设备吗？') || !await attempt(formPost('kami_unbind', { id: key.id }), { refused: '解绑失败' })) return
    showToast({ title: '解绑成功' })
    keys.change(key, { mac: '' })
  })

  const kickOnline = (key: CardKeyRecord) => once(key.id, async () => {
    if (!await confirm('确定要将该卡密踢下线吗？') || !await attempt(formPost('kami_kick', { id: key.id }))) return
    showToast({ title: '踢下线指令已下发' })
    keys.change(key, { mac: '' })
  })

  const togglePause = (key: CardKeyRecord) => once(key.id, async () => {
    const action = key.pause_status === 1 ? 0 : 1
    if (!await confirm(`确定要${action ? '暂停' : '继续'}该卡密的计时吗？`)) return
    const reply = await attempt(formPost('kami_pause', { id: key.id, action }))
    if (!reply) return
    showToast({ title: reply.msg })
    keys.change(key, { pause_status: action })
  })

  async function saveField(key: CardKeyRecord, request: Parameters<typeof attempt>[0], change: Partial<CardKeyRecord>, { saved = '修改成功', refused = '修改失败' } = {}) {
    if (!await attempt(request, { refused })) return false
    showToast({ title: saved })
    keys.change(key, change)
    return true
  }

  const editors = {
    note: (key: CardKeyRecord): FieldEdit => ({
      title: '修改备注', value: key.note, placeholder: '请输入备注内容', maxlength: 500, textarea: true,
      save: note => saveField(key, formPost('kami_edit_note', { id: key.id, note }), { note }),
    }),
    user_nickname: (key: CardKeyRecord): FieldEdit => ({
      title: '修改使用者昵称', value: key.user_nickname, placeholder: '请输入使用者昵称', maxlength: 50,
      save: user_nickname => saveField(key, formPost('kami_save_nickname', { id: key.id, user_nickname }), { user_nickname }),
    }),
    bind_mac: (key: CardKeyRecord): FieldEdit => ({
      title: '修改绑定设备码', value: key.bind_mac, placeholder: '留空即清除绑定', maxlength: 100,
      save: bind_mac => saveField(key, formPost('kami_edit_bind_mac', { id: key.id, bind_mac }), { bind_mac }),
    }),
    uns: (key: CardKeyRecord): FieldEdit => ({
      title: '修改允许绑定设备数', value: String(key.uns), placeholder: '请输入设备数', inputType: 'number',
      async save(text) {
        const uns = Number.parseInt(text)
        if (uns >= 0) return saveField(key, formPost('kami_edit_uns', { id: key.id, uns }), { uns })
        showToast({ title: '请输入有效的设备数量' })
        return false
      },
    }),
  }

  return {
    running, toggleStatus, unbindDevice, kickOnline, togglePause,
    savePrivate: (key: CardKeyRecord, texts: string) => saveField(key, formPost('kami_save_private', { id: key.id, private: texts }), { private: texts }, { saved: '保存成功', refused: '保存失败' }),
    editField: (key: CardKeyRecord, field: keyof typeof editors) => edit(editors[field](key)),
  }
}
