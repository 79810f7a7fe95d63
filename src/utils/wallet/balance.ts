import { queryGet } from '@/api/request'
import { readWalletBalance } from '@/api/wallet/wallet'
import { useEvent } from '@/platform/events'
import { onShow, usePage } from '@/platform/pages'
import { isLogin } from '@/utils/account/session'
import { useLatest } from '@/utils/request/latest'

/** The signed-in developer's balances, in fen. Show them with `money`, and a failure with `<LoadFailure>`. */
export const useWalletBalance = () =>
  useLatest(() => queryGet('app_wallet_balance', {}), readWalletBalance, { refused: '余额加载失败', quiet: true })

/** Reloads when a transfer or gift receipt is closed over this page: the balance may have changed. */
export function onReceiptAnswered(reload: () => unknown) {
  const page = usePage()
  for (const event of ['transfer-receipt-closed', 'admin-gift-receipt-closed'] as const)
    useEvent(event, () => page.shown && reload())
}

/**
 * Reloads when the balance may have changed: on returning to the page, after a receipt, and when a payment may have gone
 * through unseen.
 */
export function onMoneyMayHaveMoved(reload: () => unknown) {
  let hasShown = false
  onShow(() => {
    if (hasShown && isLogin()) reload()
    hasShown = true
  })
  onReceiptAnswered(reload)
  useEvent('figures-outdated', () => isLogin() && reload())
}
