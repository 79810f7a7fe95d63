/*
 * Names and illustrates payment channels, and keeps a selection valid while the offered values
 * change.
 */
import { computed, shallowRef } from 'vue'
import type { PayChannel } from '@/api/wallet/wallet'

const CHANNELS = new Map([
  ['alipay', { name: '支付宝', icon: '/static/res/pay/alibabapay.svg' }],
  ['wxpay', { name: '微信支付', icon: '/static/res/pay/wechatpay.svg' }],
  ['qqpay', { name: 'QQ钱包', icon: '/static/res/pay/qqpay.svg' }],
])

export const payName = (channel: PayChannel) => CHANNELS.get(channel)?.name ?? channel
/**
 * Undefined for an unknown channel, whereas `payName` falls back to the channel itself.
 */
export const payIcon = (channel: PayChannel) => CHANNELS.get(channel)?.icon

/** The user's choice while it is on offer, else the first offered. */
export function useOffered<Value>(offered: () => readonly Value[]) {
  // Kept while not on offer, so the choice returns when it is offered again.
  const chosen = shallowRef<Value>()
  return computed({
    get: () => offered().find(value => value === chosen.value) ?? offered()[0],
    set: value => (chosen.value = value),
  })
}
