/*
 * Puts the check-in settings into sentences and reward lines ready to show, and strips the markup
 * from the service's messages. Optional risks, fees and rewards are left out when they are zero.
 */
import type { CheckinSummary, ContinueRules } from '@/api/rewards/check-in'

/** The rules as they are told. What stands in square brackets is highlighted. */
export function ruleItems(summary: CheckinSummary, buqianFee?: number) {
  const {
    win_probability,
    min_reward,
    max_reward,
    km_min,
    km_max,
    empty_probability,
    penalty_probability,
    qiandao_fee,
  } = summary
  const penalties = `${summary.penalty_money_min}~${summary.penalty_money_max} 元 / 卡密 ${summary.penalty_kami_min}~${summary.penalty_kami_max}`
  const risks = [
    empty_probability > 0 && `空奖概率 [${empty_probability}%]`,
    penalty_probability > 0 && `惩罚概率 [${penalty_probability}%]（额外扣除余额 ${penalties}）`,
  ].filter(Boolean)
  const items = [
    `每日签到可随机获得[余额]或[卡密额度]奖励，余额中奖概率 [${win_probability}%]。`,
    `余额奖励范围 [${min_reward}~${max_reward}] 元，卡密额度范围 [${km_min}~${km_max}]。`,
    ...(risks.length ? [`${risks.join('，')}。`] : []),
    ...(qiandao_fee > 0 ? [`由于防刷机制，每次签到需扣除 [${qiandao_fee}] 元。`] : []),
  ].map((text, index) => ({ mark: String(index + 1), text }))
  // Added after the numbering because it has its own mark. A fee of 0 is still told, as 0.00; only
  // an undefined one leaves the item out.
  if (buqianFee !== undefined)
    items.push({ mark: '补', text: `仅可补签本月今天之前的漏签日期，当前补签费用为 [${buqianFee.toFixed(2)}] 元。` })
  return items
}

function ruleReward({ rmb, kami, kami_rate }: ContinueRules['exact'][number] | NonNullable<ContinueRules['every']>) {
  // Rounding removes the noise of binary fractions: 0.07 * 100 is 7.000000000000001, which becomes
  // 7 here, without trailing zeros.
  const percent = Number((kami_rate * 100).toFixed(4))
  return [`${rmb} 元`, kami > 0 && `${kami} 卡密`, percent > 0 && `卡密×${percent}%`].filter(Boolean).join(' + ')
}

/**
 * The exact days come first, in the order given. A cycle of 0 is told as 7 days.
 */
export const continueRuleList = ({ exact, every }: ContinueRules) => [
  ...exact.map(rule => ({ title: `连续 ${rule.days} 天`, reward: ruleReward(rule) })),
  ...(every ? [{ title: `超过 ${every.after} 天后每满 ${every.cycle || 7} 天`, reward: ruleReward(every) }] : []),
]

/** The service's message without its markup. */
export const plainMessage = (markup: string) =>
  markup.replace(/<\s*br\s*\/?\s*>/gi, '\n').replace(/<\/?[a-z!][^<>]*>/gi, '')
