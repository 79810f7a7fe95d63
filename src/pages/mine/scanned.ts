import { readText } from '@/api/read'
import { activeToken, formPost } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { joinGroup } from '@/utils/community/open'
import { push } from '@/utils/page/navigation'
import { attempt } from '@/utils/request/attempt'

/** A field called "token" counts before any other run of 32 hexadecimal characters. */
export const extractQrLoginToken = (text: string) =>
  (/"token"\s*:\s*"([\da-f]{32})"/i.exec(text)?.[1] ?? /[\da-f]{32}/i.exec(text)?.[0] ?? '').toLowerCase()

export const getQrLoginScene = (text: string) => (/^norvwebqrlogin:\/\//i.test(text) ? 'web' : 'app')

/** Does what a QR code asks for: shows a person, joins a group, or lets the user decide on a sign-in elsewhere. */
export async function followScanned(scanned: string) {
  const text = scanned.trim()
  const uid = /^norvuser:\/\/(\d+)$/i.exec(text)?.[1]
  if (uid) return push('/pages/chat/user', { uid })
  const group = /^norvgroup:\/\/(\d+)$/i.exec(text)?.[1]
  if (group) return joinGroup(group, { loading: '加入中...', network: '网络错误，请重试' })

  const token = extractQrLoginToken(text)
  if (!token) return showToast({ title: '不是有效的登录二维码' })
  const page = topPage()
  const request = formPost('app_qr_scan', { token, login_token: activeToken() })
  const reply = await attempt(request, { loading: '识别中...', refused: '二维码不可用', network: '网络错误，请重试' })
  if (reply && page === topPage())
    await push('/pages/login/qr-confirm', { token, scene: readText(reply.data?.scene) || getQrLoginScene(text) })
}
