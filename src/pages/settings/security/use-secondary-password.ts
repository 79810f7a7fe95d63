/*
 * Manages the secondary password through one sheet that shows either the panel or the request for
 * a mailed code. `proceed` saves at once when the old password is given, and otherwise asks for a
 * code, as `confirmDisable` does; `submitCode` then finishes whichever operation was noted. Both
 * kinds of request pass through `send`, which holds the `submitting` flag, closes the sheet on
 * success and reloads the status.
 */
import { computed, reactive, ref, watchEffect } from 'vue'
import type { Proof } from '@/api/account/danger'
import type { ApiReply, OperationName } from '@/api/operations'
import { readFields, readTruth } from '@/api/read'
import { formPost } from '@/api/request'
import { confirmOperation, showToast } from '@/platform/dialogs'
import { useProofMail } from '@/utils/account/proof-mail'
import type { SecurityStatus } from '@/utils/account/security-status'
import { attempt } from '@/utils/request/attempt'
import { secondaryPasswordProblem } from './rules'

const emptyForm = () => ({ oldPassword: '', password: '', confirmPassword: '' })

/** Sets the secondary password, changes it by the old one or by a mailed code, and turns it off. */
export function useSecondaryPassword(security: SecurityStatus, goBindEmail: () => void) {
  const { status } = security
  const sheet = ref<'panel' | 'code'>()
  const operation = ref<'set' | 'disable'>('set')
  const form = reactive(emptyForm())
  const forgotOld = ref(false)
  // Follows the live status: if a reload reveals that no password is set, the form stops asking
  // for the old one.
  const usesOld = computed(() => status.is_set && !forgotOld.value)
  const submitting = ref(false)
  const mail = useProofMail(() => formPost('app_secondary_password_send_code', {}), {
    sent: address => `验证码已发送至${address}`,
  })
  watchEffect(() => (mail.address = status.masked_email))

  function open() {
    // Reopening during a request would empty the form and replace the sheet while its outcome is
    // still open.
    if (submitting.value) return
    Object.assign(form, emptyForm())
    forgotOld.value = false
    sheet.value = 'panel'
    void security.load()
  }

  function close() {
    sheet.value = undefined
    // Typed passwords don't outlive the sheet.
    Object.assign(form, emptyForm())
  }

  function toggleMode() {
    forgotOld.value = !forgotOld.value
    form.oldPassword = ''
  }

  function bindEmail() {
    close()
    goBindEmail()
  }

  function hasEmail() {
    if (!status.email_bound) showToast({ title: '请先绑定邮箱' })
    return status.email_bound
  }

  // Leaves the form alone, because `submitCode` still needs the new password typed in the panel.
  function askForCode(wanted: typeof operation.value) {
    operation.value = wanted
    sheet.value = 'code'
  }

  async function send<Name extends OperationName>(request: Promise<ApiReply<Name>>, refused: string) {
    submitting.value = true
    const reply = await attempt(request, { refused, network: '网络错误' })
    submitting.value = false
    // Closing also empties the form, so it waits for success; after a refusal the user can try
    // again with what was typed.
    if (reply) close()
    // Reload after a failure too: the reply may have been lost.
    void security.load()
    return reply
  }

  // The form is read while the request is being built, before `send` can clear it.
  async function save(proof: { old_password: string } | { email_code: string }, saved: string, refused: string) {
    const reply = await send(
      formPost('app_secondary_password_set', {
        password: form.password.trim(),
        confirm_password: form.confirmPassword.trim(),
        ...proof,
      }),
      refused,
    )
    if (!reply) return
    security.change({ is_set: true })
    showToast({ title: reply.msg || saved, icon: 'success' })
  }

  async function proceed() {
    // The sheet and the flag are checked after the wait, because the user may have closed the
    // panel or started a request meanwhile.
    if (!(await security.ensure()) || submitting.value || sheet.value !== 'panel') return
    // Undefined means that no old password is involved, which leads to the mailed code below.
    const old_password = usesOld.value ? form.oldPassword.trim() : undefined
    const problem = secondaryPasswordProblem(form.password.trim(), form.confirmPassword.trim(), old_password)
    if (problem) showToast({ title: problem })
    else if (old_password) await save({ old_password }, '二次密码修改成功', '修改失败')
    else if (hasEmail()) askForCode('set')
  }

  async function confirmDisable() {
    // The code can only go to a bound address, so this is settled before the user is asked to
    // confirm.
    if (!(await security.ensure()) || !status.is_set || !hasEmail()) return
    const message = '关闭后将变为待设置状态；依赖二次密码的危险操作验证也会同步关闭。'
    if (
      await confirmOperation({
        variant: 'ios',
        type: 'danger',
        confirmDanger: true,
        title: '关闭二次密码',
        message,
        confirmText: '继续关闭',
      })
    )
      askForCode('disable')
  }

  async function submitCode({ email_code }: Proof) {
    if (operation.value === 'set') return save({ email_code }, '设置成功', '操作失败')
    const reply = await send(formPost('app_secondary_password_disable', { email_code }), '操作失败')
    if (!reply) return
    // Switching the password off can end the danger verification that relies on it, so that
    // setting is taken from the reply.
    security.change({ is_set: false, danger_verify_enabled: readTruth(readFields(reply.data).danger_verify_enabled) })
    showToast({ title: reply.msg || '二次密码已关闭' })
  }

  return reactive({
    sheet,
    operation,
    form,
    usesOld,
    submitting,
    mail,
    open,
    close,
    toggleMode,
    bindEmail,
    proceed,
    confirmDisable,
    submitCode,
  })
}

export type SecondaryPassword = ReturnType<typeof useSecondaryPassword>
