/*
 * Runs the QQ sign-in from the tap to the result: it checks the agreement and the platform,
 * obtains credentials, then exchanges them for a sign-in at the service. The steps before the
 * exchange report their problems by themselves, while the answer of the service is passed to
 * `outcome`. The button's availability is loaded separately and stays off if that request fails.
 */
import { reactive, ref } from 'vue'
import { readSignIn } from '@/api/account/accounts'
import { actQueryPost, queryGet } from '@/api/request'
import { showFailure, showToast } from '@/platform/dialogs'
import { authorise, hasOAuth, oauthServices, type Authorisation } from '@/platform/oauth'
import type { Outcome } from './use-outcome'

/** Signs in with credentials from the QQ app, if the service offers that. */
export function useQqLogin(outcome: Outcome, checkAgreement: () => boolean) {
  const enabled = ref(false)
  const loading = ref(false)

  async function loadQuickLoginConfig() {
    const reply = await queryGet('app_quick_login_config', {}, { token: false }).catch(() => undefined)
    // The conversion accepts both 1 and "1"; another value switches the offer off.
    if (reply?.code === 0 && reply.data) enabled.value = Number(reply.data.qq_enabled) === 1
  }

  async function handleQQQuickLogin() {
    if (!checkAgreement() || loading.value) return
    if (!hasOAuth()) return showToast({ title: '当前环境不支持QQ快捷登录' })
    loading.value = true
    const authorisation = await qqNativeLogin()
    // A string is the error text, and an object holds the credentials.
    if (typeof authorisation === 'string') showFailure(authorisation)
    else await submitQQOpenidLogin(authorisation)
    // Reached after failures too, because the rejections of the awaited calls are turned into
    // values.
    loading.value = false
  }

  /** Resolves to the QQ app's credentials, or an error message. */
  async function qqNativeLogin(): Promise<Authorisation | string> {
    const services = await oauthServices().catch(() => undefined)
    if (!services) return '获取快捷登录服务失败'
    if (!services.includes('qq')) return '当前设备不支持QQ登录'
    return authorise('qq').catch((error: Partial<Error>) => error?.message || 'QQ授权失败')
  }

  async function submitQQOpenidLogin({ openid, unionid, access_token, accessToken }: Authorisation) {
    // Either identifier will do and `openid` wins; the chosen one is sent as `openid` and is the
    // last resort for the account key.
    const id = openid || unionid
    const token = access_token || accessToken
    if (!id || !token) return showToast({ title: 'QQ授权信息不完整' })
    const reply = await actQueryPost('app_quick_login_qq_openid', { openid: id, access_token: token }).catch(
      () => undefined,
    )
    if (!reply) return outcome.showLoginError('网络请求失败')
    const signIn = readSignIn(reply)
    if (signIn) outcome.succeed(signIn, signIn.email || signIn.user || id)
    else outcome.refuse(reply, { user: '' }, 'QQ快捷登录失败')
  }

  return reactive({ enabled, loading, loadQuickLoginConfig, handleQQQuickLogin })
}
