import { computed, reactive, shallowRef } from 'vue'
import { readFields, readText } from '@/api/read'
import { encode } from '@/api/request'
import { readPaymentOrder, type PaymentOrder } from '@/api/wallet/wallet'
import { isNative } from '@/platform/device'
import { showFailure, showToast } from '@/platform/dialogs'
import { openInSystemBrowser } from '@/platform/package'
import { usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { isLogin } from '@/utils/account/session'
import { openLink, webAddress } from '@/utils/page/link'
import { useOnce } from '@/utils/request/once'
import { onMoneyMayHaveMoved } from './balance'

declare module '@/platform/storage' {
  interface StoredValues {
    /** The trade number of each account's unpaid order, by uid. */
    app_recharge_pending_trade_no: Record<string, unknown>
    app_sponsor_pending_trade_no: Record<string, unknown>
  }
}

interface OrderKind {
  key: 'app_recharge_pending_trade_no' | 'app_sponsor_pending_trade_no'
  /** The pay page's title. */
  title: string
  ask: (trade_no: string, manual: boolean) => Promise<{ code: number; msg: string; data?: unknown }>
  /** Shown when the status request is refused without a message. */
  refused: string
  /** Called once when the order is paid, with the data of the status reply. */
  paid: (data: Record<string, unknown>) => void
}

/** Tracks at most one unpaid order, stored across restarts. Returning to the page checks its status. */
export function usePaymentOrder({ key, title, ask, refused, paid }: OrderKind) {
  const page = usePage()
  const uid = readText(storage.get('user_uid'))
  const stored = () => readText(readFields(storage.get(key))[uid])
  const store = (trade_no?: string) => storage.set(key, { ...readFields(storage.get(key)), [uid]: trade_no })

  const pendingOrder = shallowRef<PaymentOrder | undefined>(
    isLogin() && stored() ? readPaymentOrder({ trade_no: stored() }) : undefined,
  )
  const { running, once } = useOnce()

  /** Stores a new order and opens its pay page. */
  function hold(data: unknown) {
    const order = readPaymentOrder(data)
    if (!order.trade_no) return showToast({ title: '创建订单失败，请重试' })
    store(order.trade_no)
    pendingOrder.value = order
    if (page.isOnTop) continuePay()
  }

  async function checkStatus(manual = false) {
    const trade_no = pendingOrder.value?.trade_no
    if (trade_no)
      await once(trade_no, async () => {
        const reply = await ask(trade_no, manual).catch(() => undefined)
        // A newer order has replaced it, or the page has closed and will check again when it is reopened.
        if (pendingOrder.value?.trade_no !== trade_no || page.gone) return
        if (reply?.code !== 0) return manual && showFailure(reply ? reply.msg || refused : '网络错误')
        const data = readFields(reply.data)
        pendingOrder.value = readPaymentOrder({
          ...pendingOrder.value,
          ...data,
          trade_no,
          pay_url: pendingOrder.value.pay_url,
        })
        if (pendingOrder.value.status !== 'paid') return manual && showToast({ title: '等待支付' })
        if (stored() === trade_no) store()
        pendingOrder.value = undefined
        paid(data)
      })
  }

  function continuePay() {
    const { pay_url, pay_type, trade_no } = pendingOrder.value ?? {}
    const path = pay_url || (pay_type && `/other/submit.php?${encode({ type: pay_type, orderid: trade_no })}`)
    if (!path) return showToast({ title: '请查询订单后继续支付' })
    const address = webAddress(path)
    if (isNative || !address) openLink(address || path, title)
    // Pay pages refuse to load in a frame, so use a new tab. The browser may block it when no tap came just before.
    else if (!openInSystemBrowser(address))
      showToast({ title: '浏览器拦截了支付页面，请点击“继续支付”', duration: 3000 })
  }

  onMoneyMayHaveMoved(checkStatus)

  return reactive({
    pendingOrder,
    checking: computed(() => running.has(pendingOrder.value?.trade_no ?? '')),
    hold,
    checkStatus,
    continuePay,
  })
}

export type HeldOrder = ReturnType<typeof usePaymentOrder>
