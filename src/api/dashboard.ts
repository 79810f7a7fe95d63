import type { Operation } from './operations'
import { partialReader, readNumber, texts } from './read'

export interface AccountSummary {
  apps: number
  agents: number
  cards: number
  today_created_cards: number
  today_used_cards: number
  /** Yuan with two decimals. */
  balance: string
  membership: string
}

/** A figure that a reply lacks stays missing, so that the known one can stay. */
export const readSummary = partialReader<Partial<AccountSummary>>({
  ...texts('balance', 'membership'),
  apps: readNumber, agents: readNumber, cards: readNumber, today_created_cards: readNumber, today_used_cards: readNumber,
})

export interface VisualizationData { summary: AccountSummary }

export interface DashboardOperations {
  visualization_data: Operation<object, VisualizationData>
}
