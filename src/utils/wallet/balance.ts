import { queryGet } from '@/api/request'
import { readWalletBalance } from '@/api/wallet'
import { useEvent } from '@/platform/events'
import { onShow, usePage } from '@/platform/pages'
import { isLogin } from '@/utils/account/session'
import { useLatest } from '@/utils/request/latest'

/** The signed-in developer's balances, in fen. Show them with `money`, and a failure with `<LoadFailure>`. */
export const useWalletBalance = () => useLatest(() => queryGet('app_wallet_balance', {}), readWalletBalance, { refused: '余额加载失败', quiet: true })

/** Money may have moved behind a page's back: while it was covered, or by a transfer whose receipt was just answered. */
export function onMoneyMayHaveMoved(reload: () => unknown) {
  const page = usePage()
  let hasShown = false
  onShow(() => {
    if (hasShown && isLogin()) reload()
    hasShown = true
  })
  useEvent('transfer-receipt-closed', () => page.shown && reload())
}
