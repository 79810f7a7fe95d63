import { reactive, ref, type Ref } from 'vue'
import type { ApiReply, OperationName } from '@/api/operations'
import { isRecord } from '@/api/read'
import { readNoticeTypes, type NoticeFields, type SecurityNoticeSettings } from '@/api/account/security'
import { showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'

interface NoticeChannel<Settings, Name extends OperationName> {
  send: (fields: NoticeFields) => Promise<ApiReply<Name>>
  /** Reads the settings from a save's reply. */
  read: (data: unknown) => Settings
  switchedOn: string
  switchedOff: string
  /** Called when a save is refused or gets no reply. */
  onFailure?: () => unknown
}

/**
 * Edits one channel's security notices optimistically: a tap shows at once and is rolled back if the save fails.
 * `SecurityNotices` shows them.
 */
export function useSecurityNotices<Settings extends SecurityNoticeSettings, Name extends OperationName>(
  settings: Ref<Settings>,
  channel: NoticeChannel<Settings, Name>,
) {
  const saving = ref(false)

  async function save(enabled: number, chosen: string[], saved: string) {
    if (saving.value) return
    const before = settings.value
    const types = readNoticeTypes(chosen)
    settings.value = { ...before, security_notify: enabled, security_notify_types: types }
    saving.value = true
    const reply = await attempt(channel.send({ enabled, types: types.join(',') }), {
      refused: '设置失败',
      network: '网络错误',
    })
    saving.value = false
    if (!reply) {
      settings.value = before
      channel.onFailure?.()
      return
    }
    if (isRecord(reply.data)) settings.value = channel.read(reply.data)
    showToast({ title: saved })
  }

  const toggle = (on: boolean) =>
    save(Number(on), settings.value.security_notify_types, on ? channel.switchedOn : channel.switchedOff)

  function choose(type: string, chosen: boolean) {
    const others = settings.value.security_notify_types.filter(other => other !== type)
    return save(1, chosen ? [...others, type] : others, '通知类型已保存')
  }

  return reactive({ saving, toggle, choose })
}
