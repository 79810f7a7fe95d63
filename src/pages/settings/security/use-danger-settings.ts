/*
 * Guides a change of the danger verification through two steps: a draft of the settings, then a
 * proof of identity. `open` copies the account's status into the draft, `prepareSave` compares the
 * two and moves the sheet on, and `submit` sends draft and proof together. The draft stays apart
 * from `status` until the server has accepted it.
 */
import { reactive, ref, watchEffect } from 'vue'
import type { DangerMode, Proof } from '@/api/account/danger'
import { formPost } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { useLater } from '@/platform/pages'
import { useProofMail } from '@/utils/account/proof-mail'
import type { SecurityStatus } from '@/utils/account/security-status'
import { attempt } from '@/utils/request/attempt'
import { lackFor } from './rules'

/**
 * Whether dangerous operations need verification, and which kind. `provide` opens the setup that a kind still lacks.
 */
export function useDangerSettings(security: SecurityStatus, provide: Record<'secondary' | 'email', () => void>) {
  const { status } = security
  const later = useLater()
  const sheet = ref<'settings' | 'identity'>()
  const form = reactive({ enabled: false, mode: 'secondary' as DangerMode })
  /** The proof that saving asks for. */
  const verifyMode = ref<DangerMode>('secondary')
  const submitting = ref(false)
  const mail = useProofMail(() => formPost('app_danger_verify_send_code', {}))
  watchEffect(() => (mail.address = status.masked_email))

  async function open() {
    if (submitting.value) return
    // A status already told fills the sheet at once and is renewed in the background; otherwise
    // the sheet waits, and stays shut if none can be had.
    if (security.told) void security.load()
    else if (!(await security.ensure())) return
    Object.assign(form, { enabled: status.danger_verify_enabled, mode: status.danger_verify_mode })
    sheet.value = 'settings'
  }

  const close = () => (sheet.value = undefined)

  /** Tells whether the mode can be had; if not, leads to what it lacks. */
  function selectMode(mode: DangerMode) {
    const lack = lackFor(mode, status)
    if (lack) {
      close()
      showToast({ title: lack === 'secondary' ? '请先设置二次密码' : '请先绑定邮箱' })
      later(200, provide[lack])
    } else form.mode = mode
    return !lack
  }

  function prepareSave() {
    const { danger_verify_enabled: enabled, danger_verify_mode: mode } = status
    // While verification is off and stays off, another mode alone is no change. Once it is on,
    // going from `secondary` to `email` is one.
    if (form.enabled === enabled && (!enabled || form.mode === mode))
      return showToast({ title: '配置没有变化，无需保存' })
    // The draft's mode may never have passed through `selectMode`, since `open` fills it directly.
    // Switching off skips the check, so a lacking mode can't block it.
    if (form.enabled && !selectMode(form.mode)) return
    // The mode in force guards its own replacement: going from `secondary` to `email` asks for the
    // secondary password.
    verifyMode.value = enabled ? mode : form.mode
    sheet.value = 'identity'
  }

  async function submit(proof: Proof) {
    submitting.value = true
    const reply = await attempt(
      formPost('app_danger_verify_config_set', { enabled: Number(form.enabled), mode: form.mode, ...proof }),
      { refused: '保存失败', network: '网络错误' },
    )
    submitting.value = false
    // It may have been saved without a reply, so reload.
    if (!reply) return void security.refresh()
    security.change({ danger_verify_enabled: form.enabled, danger_verify_mode: form.mode })
    close()
    void security.load()
    showToast({ title: reply.msg || '设置已保存', icon: 'success' })
  }

  return reactive({ sheet, form, verifyMode, submitting, mail, open, close, selectMode, prepareSave, submit })
}

export type DangerSettings = ReturnType<typeof useDangerSettings>
