import { showToast } from '@/platform/dialogs'
import { useLater } from '@/platform/pages'
import { redirect } from '@/utils/page/navigation'

const EXPIRED = '登录已过期，请重新登录'

/** A chat whose sign-in has ended makes way for the quick sign-in; what is stored stays. */
export function useExpiry() {
  const later = useLater()
  const leave = () => later(500, () => void redirect('/pages/quick-login/quick-login'))

  function handleExpired({ code }: { code: number }) {
    if (code !== -401) return false
    showToast({ title: EXPIRED })
    leave()
    return true
  }

  /** The same for a request that goes through `attempt`, which says it. */
  async function mindExpiry<Reply extends { code: number, msg: string }>(request: Promise<Reply>): Promise<Reply> {
    const reply = await request
    if (reply.code !== -401) return reply
    leave()
    return { ...reply, msg: EXPIRED }
  }

  return { handleExpired, mindExpiry }
}
