import { ref } from 'vue'
import type { TrialTimeUnit } from '@/api/keys/card-keys'
import { readFields, readText } from '@/api/read'
import { formPost } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { attemptCarefully } from '@/utils/request/attempt'

const refused = '生成失败'

/** A code that unlocks one device, if it is used before the deadline. */
export function useRegistration() {
  const formRegTime = ref<TrialTimeUnit>('trial')
  const formExpiryDate = ref('')
  const formExpiryTime = ref('')
  const formMac = ref('')

  async function requestCode(appid: number, add_amount: string) {
    const mac = formMac.value.trim()
    const trouble = !formExpiryDate.value
      ? '请选择截止日期'
      : !formExpiryTime.value
        ? '请选择截止时间'
        : !mac
          ? '请输入客户端机器码'
          : !(Number(add_amount) > 0)
            ? '请输入注册码可用时长'
            : undefined
    if (trouble) {
      showToast({ title: trouble })
      return
    }
    const fields = {
      appid,
      mac,
      expiry_date: `${formExpiryDate.value} ${formExpiryTime.value}:00`,
      add_amount,
      km_time: formRegTime.value,
    }
    const reply = await attemptCarefully(formPost, 'kami_regmachine', fields, {
      loading: '正在生成...',
      refused,
      network: '请求失败',
    })
    const code = readText(readFields(reply?.data).registration_code)
    if (reply && !code) showToast({ title: refused })
    return code
  }

  return { formRegTime, formExpiryDate, formExpiryTime, formMac, requestCode }
}
