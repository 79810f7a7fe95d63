/*
 * Holds the state of the storage shop and leads a purchase from loading the terms to the final
 * dialog. Fresh terms enter through take, which also repairs the choice of preset; typed amounts
 * enter through setCustom, which fits them to those terms. Submitting applies the typed text
 * first, reloads the terms if an earlier purchase went unanswered, and only then asks for consent
 * and pays.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { writeYuan } from '@/api/money'
import { readStorageInfo, type NetdiskStorageInfo } from '@/api/netdisk/netdisk'
import { confirmOperation, showToast } from '@/platform/dialogs'
import { useEvent } from '@/platform/events'
import { usePage } from '@/platform/pages'
import { attempt, attemptCarefully } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { get, post } from '../requests'
import { buyable, costOf, presetsOf, typedMb, writeAmount, type SizeUnit } from './amounts'

export function usePurchase(loadConfig: () => unknown) {
  const page = usePage()
  const showBuyStorage = ref(false)
  const storageInfo = shallowRef(readStorageInfo({}))
  const buyMode = ref<'preset' | 'custom'>('preset')
  const buyIndex = ref(0)
  const customStorageMb = ref(0)
  const customUnit = ref<SizeUnit>('MB')
  /** The amount as typed; it applies on blur. */
  const customText = ref('')
  const { once } = useOnce()
  /** A purchase went unanswered, and the figures may be from before it. */
  const stale = ref(false)

  const buyOptions = computed(() => presetsOf(storageInfo.value))
  const selectedMb = computed(() =>
    buyMode.value === 'custom' ? customStorageMb.value : (buyOptions.value[buyIndex.value] ?? 0),
  )

  // Fits the amount to the terms and rewrites the field to match, so the two agree afterwards.
  // With nothing on sale both become 0.
  function setCustom(mb: number) {
    customStorageMb.value = buyable(storageInfo.value, mb)
    customText.value = writeAmount(customStorageMb.value, customUnit.value)
  }

  /** Gigabytes are shown rounded, so a field that wasn't edited must not change the amount. */
  function onCustomStorageInput() {
    // For example, 1500 MB is shown as 1.46 GB, and reading that back would give 1495.04 MB.
    if (customText.value !== writeAmount(customStorageMb.value, customUnit.value))
      setCustom(typedMb(customText.value, customUnit.value))
  }

  function adjustCustomStorage(direction: 1 | -1) {
    // Applies text that is still waiting for its blur, so that the step counts from what the field
    // shows.
    onCustomStorageInput()
    setCustom(customStorageMb.value + direction * (customUnit.value === 'GB' ? 1024 : storageInfo.value.buy_unit))
  }

  function switchCustomUnit(unit: SizeUnit) {
    // Must run before the unit changes, since the text is still written in the old one.
    onCustomStorageInput()
    customUnit.value = unit
    // Gigabytes start from a whole number, at least one: 2500 MB becomes 2048 and 500 MB becomes
    // 1024, before setCustom fits it to the terms.
    setCustom(unit === 'GB' ? Math.max(1, Math.floor(customStorageMb.value / 1024)) * 1024 : customStorageMb.value)
  }

  async function requestInfo(loading?: string) {
    const reply = await attempt(get('netdisk_storage_info', {}), {
      loading,
      refused: '加载失败',
      network: '网络错误',
    })
    if (!reply) return undefined
    const info = readStorageInfo(reply.data)
    // Nothing is sold at a price that can't be shown.
    if (reply.data && (info.can_buy <= 0 || info.buy_price !== undefined)) return info
    showToast({ title: '加载失败' })
  }

  // New terms may offer fewer presets than before: an index past the end returns to the first, and
  // with no presets left only the custom amount remains.
  function take(info: NetdiskStorageInfo) {
    storageInfo.value = info
    stale.value = false
    if (!buyOptions.value.length) buyMode.value = 'custom'
    if (buyIndex.value >= buyOptions.value.length) buyIndex.value = 0
  }

  async function loadInfo() {
    const info = await requestInfo('加载中...')
    if (!info) return false
    take(info)
    setCustom(customStorageMb.value)
    return true
  }

  const openBuyStorage = () =>
    once('buy', async () => {
      buyMode.value = 'preset'
      customUnit.value = 'MB'
      // The 0 turns into one unit when loadInfo passes it to setCustom, or stays 0 if nothing is
      // on sale.
      buyIndex.value = customStorageMb.value = 0
      showBuyStorage.value = await loadInfo()
    })

  const submitBuyStorage = () =>
    once('buy', async () => {
      onCustomStorageInput()
      // Less may be on offer than when it was typed.
      setCustom(customStorageMb.value)
      // If the reload fails, the mark stays set and nothing is bought on old figures.
      if (stale.value && !(await loadInfo())) return
      // Checked after the wait, during which the panel may have closed or the page gone. The terms
      // are handed over as they are now, so a later refresh can't change the price between the two
      // dialogs.
      if (selectedMb.value > 0 && showBuyStorage.value && !page.gone) await buy(storageInfo.value, selectedMb.value)
    })

  async function buy(info: NetdiskStorageInfo, mb: number) {
    // Balance and cost are compared in whole fen, which avoids fractions from the decimal balance.
    const balance = Math.round(info.balance * 100)
    const cost = costOf(info, mb)
    const price = `${writeYuan(cost)} 余额`
    const balanceAfter = `${writeYuan(Math.max(0, balance - cost))} 元`
    const agreed = await confirmOperation({
      type: 'success',
      title: '确认购买',
      message: `${mb}MB 存储空间`,
      confirmText: '确认购买',
      maskClosable: true,
      details: [
        { label: '需支付', value: price, highlight: true },
        { label: '当前余额', value: `${writeYuan(balance)} 元` },
        { label: '购买后余额', value: balanceAfter },
      ],
    })
    const bought =
      agreed &&
      (await attemptCarefully(
        post,
        'netdisk_buy_storage',
        { storage_mb: mb },
        { loading: '购买中...', refused: '购买失败', network: '网络错误', reload },
      ))
    if (!bought || page.gone) return
    void loadConfig()
    await confirmOperation({
      type: 'success',
      title: '购买成功',
      message: '存储空间已增加',
      confirmText: '完成',
      showCancel: false,
      backClosable: true,
      details: [
        { label: '增加容量', value: `+${mb} MB`, highlight: true },
        { label: '支付金额', value: price },
        { label: '当前总空间', value: `${info.total_storage + mb} MB` },
        { label: '当前余额', value: balanceAfter },
      ],
    })
    showBuyStorage.value = false
  }

  function reload() {
    // Set before loading, because take clears it once fresh terms are in; a failed load leaves it
    // set.
    stale.value = true
    return Promise.all([loadInfo(), loadConfig()])
  }

  useEvent('figures-outdated', async () => {
    void loadConfig()
    if (!showBuyStorage.value) return
    const shown = storageInfo.value
    const info = await requestInfo()
    // Terms that were replaced during the wait are newer than this reply, so it is dropped. The
    // typed amount is left alone here; submitBuyStorage fits it to the terms later.
    if (info && shown === storageInfo.value) take(info)
  })

  return reactive({
    showBuyStorage,
    storageInfo,
    buyOptions,
    buyMode,
    buyIndex,
    customStorageMb,
    customUnit,
    customText,
    selectedMb,
    openBuyStorage,
    submitBuyStorage,
    onCustomStorageInput,
    adjustCustomStorage,
    switchCustomUnit,
  })
}

export type Purchase = ReturnType<typeof usePurchase>
