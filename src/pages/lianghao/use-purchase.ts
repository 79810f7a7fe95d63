/*
 * Sends a purchase and, when it is confirmed by a reply or by the list of owned numbers, shows a
 * toast and calls `bought`.
 */
import type { FieldsOf } from '@/api/operations'
import { readOwnNumbers } from '@/api/wallet/pretty-numbers'
import { showToast } from '@/platform/dialogs'
import { attemptCarefully } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { readByGet, sendChange } from './requests'

/**
 * One purchase at a time, listed or custom. After a lost reply, the user's own numbers show whether it went through.
 */
export function usePurchase(bought: () => void) {
  const { busy: buying, once } = useOnce()

  async function owns(number: string) {
    const reply = await readByGet('app_my_lh_list', {}).catch(() => undefined)
    // An expired entry for the same number doesn't count, since it says nothing about this
    // purchase.
    return readOwnNumbers(reply?.data).list.some(own => own.number === number && !own.expired)
  }

  const buy = <Name extends 'app_lh_buy' | 'app_lh_custom_buy'>(name: Name, fields: FieldsOf<Name>, number: string) =>
    once('buy', async () => {
      let found = false
      const reply = await attemptCarefully(sendChange, name, fields, {
        refused: '购买失败',
        network: '网络错误',
        reload: async () => (found = await owns(number)),
      })
      // `found` alone is enough to go on, and the toast then falls back to its fixed text.
      if (!reply && !found) return
      showToast({ title: reply?.msg || '购买成功' })
      bought()
    })

  return { buying, buy }
}
