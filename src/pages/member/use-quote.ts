import { reactive } from 'vue'
import { money } from '@/api/money'
import { readText } from '@/api/read'
import { formPost } from '@/api/request'

const NONE = { needPrice: '--', endDate: '--', failed: false, priced: undefined }

/** The price and the new end of a level. `priced` says what the price on the screen is for; only the newest question counts. */
export function useQuote() {
  const quote = reactive<{
    needPrice: string
    endDate: string
    failed: boolean
    priced?: { power: number; month: number }
  }>({ ...NONE })
  let turn = 0

  /** With `keep` the present quote stays, and can be bought, until the new one is there. */
  function fetchPriceAndDate(power: number, month: number, keep = false) {
    const mine = ++turn
    const show = (changes: Partial<typeof quote>) => mine === turn && Object.assign(quote, changes)
    if (power <= 0) return void show(NONE)
    show(keep ? { failed: false } : { ...NONE, needPrice: '计算中...', endDate: '计算中...' })

    void formPost('upcheck_money', { power })
      .catch(() => undefined)
      .then(reply => {
        const need = reply?.code === 0 ? readText(reply.need) : ''
        if (!need) return show({ needPrice: (reply?.code && reply.msg) || '获取失败', failed: true, priced: undefined })
        const monthly = Number.parseFloat(need)
        if (Number.isNaN(monthly)) return show({ needPrice: need, priced: undefined })
        show({ needPrice: `${money(Math.round(monthly * month * 100))} 元`, priced: { power, month } })
      })
    void formPost('upcheck_date', { power })
      .catch(() => undefined)
      .then(reply =>
        show(
          reply?.code === 0
            ? { endDate: readText(reply.date) || reply.msg || '--' }
            : { endDate: reply?.msg || '获取失败', failed: true },
        ),
      )
  }

  return { quote, fetchPriceAndDate }
}
