import { showToast } from '@/platform/dialogs'
import { useLater } from '@/platform/pages'
import { redirect } from '@/utils/page/navigation'

const EXPIRED = '登录已过期，请重新登录'

/** When the sign-in has ended, replaces the chat with the quick sign-in, leaving storage as it is. */
export function useExpiry() {
  const later = useLater()
  const leave = () => later(500, () => void redirect('/pages/quick-login/quick-login'))

  function handleExpired({ code }: { code: number }) {
    if (code !== -401) return false
    showToast({ title: EXPIRED })
    leave()
    return true
  }

  /** The same for a request sent through `attempt`, which shows the message. */
  async function mindExpiry<Reply extends { code: number; msg: string }>(request: Promise<Reply>): Promise<Reply> {
    const reply = await request
    if (reply.code !== -401) return reply
    leave()
    return { ...reply, msg: EXPIRED }
  }

  return { handleExpired, mindExpiry }
}
