import type { AgentGlobalConfig } from '@/api/resellers/resellers'

const isValidAgentPrice = (price: string) => /^\d+(\.\d+)?$/.test(price)
const isValidHttpUrl = (link: string) => !link || /^https?:\/\//i.test(link)

/** The settings as they are sent: the two long texts as they stand, the others trimmed. */
export function trimConfig(config: AgentGlobalConfig): AgentGlobalConfig {
  const trimmed = { ...config }
  for (const field of ['byprice', 'hjprice', 'zsprice', 'kfqq', 'qqurl', 'qunhao', 'communication'] as const)
    trimmed[field] = config[field].trim()
  return trimmed
}

/** The first validation error, if any. */
export function configTrouble({ mi_state, byprice, hjprice, zsprice, qqurl, communication }: AgentGlobalConfig) {
  const prices = [byprice, hjprice, zsprice]
  if (mi_state && prices.includes('')) return '开启自助升级时，请填写全部价格'
  if (prices.some(price => price && !isValidAgentPrice(price))) return '价格必须是合法非负数字'
  if (!isValidHttpUrl(qqurl)) return '客服QQ链接需以 http 或 https 开头'
  if (!isValidHttpUrl(communication)) return 'QQ群链接需以 http 或 https 开头'
}
