import { ref } from 'vue'
import { showToast } from '@/platform/dialogs'

/** The tick that every way into the app needs. `AgreementRow` shows it. */
export function useAgreement(ticked = false) {
  const agreed = ref(ticked)
  /** Says so when it is missing. */
  function checkAgreement() {
    if (!agreed.value) showToast({ title: '请先阅读并同意用户协议和隐私政策' })
    return agreed.value
  }
  return { agreed, checkAgreement }
}
