/*
 * Holds the reseller's profile for a page and offers the ways out of the session. The profile
 * starts from the stored session and is read again through onConsoleShow; the avatar follows from
 * it. Logging out asks first and then shares endSignIn, which clears the session before going to
 * the login page.
 */
import { computed, shallowRef } from 'vue'
import { readAgentProfile } from '@/api/resellers/agent-console'
import { confirm } from '@/platform/dialogs'
import { enterAppMode, saveAppMode } from '@/utils/account/app-mode'
import { goAgentLogin, onConsoleShow } from '@/utils/agent/console'
import { clearAgentSession, getAgentProfile } from '@/utils/agent/session'
import { qqPicture } from '@/utils/look/pictures'

/** The signed-in reseller, and the actions to sign out or switch mode. */
export function useAgentAccount() {
  const profile = shallowRef(getAgentProfile() ?? readAgentProfile({}))
  // When the session holds no profile, the last one shown is kept.
  const readProfile = () => (profile.value = getAgentProfile() ?? profile.value)
  onConsoleShow(readProfile)

  const avatarUrl = computed(
    () => profile.value.avatar.replace(/^\/\//, 'https://') || qqPicture(profile.value.qq, 640) || '/static/logo.png',
  )

  function endSignIn() {
    clearAgentSession()
    void goAgentLogin()
  }

  async function logout() {
    if (await confirm('确定退出当前代理账号吗？', { title: '退出登录' })) endSignIn()
  }

  /** The reseller stays signed in. */
  function goDeveloper() {
    saveAppMode('developer')
    void enterAppMode('developer')
  }

  return { profile, readProfile, avatarUrl, endSignIn, logout, goDeveloper }
}
