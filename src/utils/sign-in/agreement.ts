import { ref } from 'vue'
import { showToast } from '@/platform/dialogs'

/** The terms checkbox that every sign-in and registration needs. `AgreementRow` shows it. */
export function useAgreement(ticked = false) {
  const agreed = ref(ticked)
  /** Shows a toast when it isn't ticked. */
  function checkAgreement() {
    if (!agreed.value) showToast({ title: '请先阅读并同意用户协议和隐私政策' })
    return agreed.value
  }
  return { agreed, checkAgreement }
}
