import { computed, reactive, shallowRef } from 'vue'
import { formPost } from '@/api/request'
import { readEmailNotice } from '@/api/account/security'
import { showToast } from '@/platform/dialogs'
import { useSecurityNotices } from '@/utils/account/security-notices'
import { needsData } from '@/utils/list/paged-list'
import { orEmpty } from '@/utils/request/loaded'
import { useToldState } from '@/utils/request/told-state'

/** Which security events are mailed to the account's address. */
export function useEmailNotices(email: () => string) {
  const settings = shallowRef(readEmailNotice({ security_notify: 1 }))
  const state = useToldState(
    () => formPost('app_email_security_notice_info', {}).then(needsData).then(orEmpty),
    data => {
      // A load sent before a save is older than the values shown.
      if (!notices.saving) settings.value = readEmailNotice(data)
    },
  )
  const notices = useSecurityNotices(settings, {
    send: fields => formPost('app_email_security_notice_set', fields),
    read: readEmailNotice,
    switchedOn: '已开启邮箱安全通知',
    switchedOff: '已关闭邮箱安全通知',
    onFailure: state.refresh,
  })

  const emailKnown = computed(() => email() !== '' || settings.value.email_bound)
  const enabled = computed(() => emailKnown.value && settings.value.security_notify === 1)

  async function mayChange() {
    if (!(await state.ensure())) return false
    if (!emailKnown.value) showToast({ title: '请先绑定邮箱' })
    return emailKnown.value
  }

  async function toggle(on: boolean) {
    if (await mayChange()) await notices.toggle(on)
  }

  async function choose(type: string, chosen: boolean) {
    // The types may have been visible only because it wasn't known yet that notices are off.
    if ((await mayChange()) && enabled.value) await notices.choose(type, chosen)
  }

  return reactive({ settings, enabled, saving: computed(() => notices.saving), toggle, choose, refresh: state.refresh })
}
