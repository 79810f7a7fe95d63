import { reactive, ref, shallowRef } from 'vue'
import {
  PERIODS,
  readInterfacePrice,
  type InterfacePrice,
  type InterfaceRecord,
  type Period,
} from '@/api/apps/interfaces'
import { writeYuan } from '@/api/money'
import { showToast } from '@/platform/dialogs'
import { usePage } from '@/platform/pages'
import type { Selection } from '@/utils/list/selection'
import { attemptCarefully } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { post, sayDone, showConfirmDialog, texts } from './requests'

/** What a renewal takes from the balance; nothing while that isn't known. */
const costOf = (price: InterfacePrice | undefined, period: Period) =>
  price?.free || price?.longfree ? 0 : price?.[PERIODS[period].price]

async function askPrice({ proid }: InterfaceRecord) {
  const reply = await post('jk_price', { proid }).catch(() => undefined)
  return reply?.code === 0 && reply.data ? readInterfacePrice(reply.data) : undefined
}

/** Renewing one interface at the price that is shown, or many at once. */
export function useRenewal(selection: Selection, reload: () => unknown) {
  const page = usePage()
  const open = ref(false)
  /** One interface always comes with its own prices. */
  const subject = shallowRef<{ item: InterfaceRecord; price?: InterfacePrice } | { ids: number[] }>({ ids: [] })
  const xftime = ref<Period>('month')
  /** The interface tapped last, while its price is loading. */
  const awaitedId = ref<number>()
  const { busy, once } = useOnce()

  function show(wanted: typeof subject.value) {
    awaitedId.value = undefined
    subject.value = wanted
    xftime.value = 'month'
    open.value = true
  }

  async function openRenewSheet(item: InterfaceRecord) {
    awaitedId.value = item.id
    const price = await askPrice(item)
    if (awaitedId.value === item.id) show({ item, price })
  }

  async function doRenew(item: InterfaceRecord, known: InterfacePrice | undefined, period: Period) {
    const price = costOf(known, period) === undefined ? ((await askPrice(item)) ?? known) : known
    subject.value = { item, price }
    const cost = costOf(price, period)
    if (!page.isOnTop) return
    if (cost === undefined) return showToast({ title: '获取价格失败' })
    if (
      cost > 0 &&
      !(await showConfirmDialog(
        '确认续费',
        `续费「${item.program_name}」${PERIODS[period].label}\n费用：${writeYuan(cost)}元`,
      ))
    )
      return
    if (
      await attemptCarefully(
        post,
        'jk_xf',
        { id: item.id, xftime: period },
        { ...texts('续费失败', '续费中...'), reload },
      )
    )
      finish('续费成功')
  }

  async function doBatchRenew(ids: number[], period: Period) {
    if (!(await showConfirmDialog('批量续费', `确定为选中的 ${ids.length} 个接口续费${PERIODS[period].label}吗？`)))
      return
    const reply = await attemptCarefully(
      post,
      'jk_batch_xf',
      { ids: JSON.stringify(ids), xftime: period },
      { ...texts('续费失败', '批量续费中...'), reload },
    )
    if (!reply) return
    selection.selectedIds = []
    finish(reply.msg || '续费成功')
  }

  function finish(said: string) {
    sayDone(said)
    open.value = false
    reload()
  }

  return reactive({
    open,
    subject,
    xftime,
    awaitedId,
    busy,
    openRenewSheet,
    openBatchRenew: (ids: number[]) => show({ ids }),
    priceUnknown: () => 'item' in subject.value && costOf(subject.value.price, xftime.value) === undefined,
    submit: () =>
      once('renew', () =>
        'ids' in subject.value
          ? doBatchRenew(subject.value.ids, xftime.value)
          : doRenew(subject.value.item, subject.value.price, xftime.value),
      ),
  })
}

export type Renewal = ReturnType<typeof useRenewal>
