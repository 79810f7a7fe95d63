import { queryGet } from '@/api/request'
import { readWalletBalance } from '@/api/wallet/wallet'
import { useEvent } from '@/platform/events'
import { onShow, usePage } from '@/platform/pages'
import { isLogin } from '@/utils/account/session'
import { useLatest } from '@/utils/request/latest'

/** The signed-in developer's balances, in fen. Show them with `money`, and a failure with `<LoadFailure>`. */
export const useWalletBalance = () => useLatest(() => queryGet('app_wallet_balance', {}), readWalletBalance, { refused: '余额加载失败', quiet: true })

/** A transfer or a gift was answered above this page: it may have come in, or gone back. */
export function onReceiptAnswered(reload: () => unknown) {
  const page = usePage()
  for (const event of ['transfer-receipt-closed', 'admin-gift-receipt-closed'] as const) useEvent(event, () => page.shown && reload())
}

/** Money may have moved behind a page's back: while it was covered, or with a receipt. */
export function onMoneyMayHaveMoved(reload: () => unknown) {
  let hasShown = false
  onShow(() => {
    if (hasShown && isLogin()) reload()
    hasShown = true
  })
  onReceiptAnswered(reload)
}
