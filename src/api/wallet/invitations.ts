/*
 * Reads the invitation page, its list of invited users and the answer to claiming a reward.
 * Amounts pass through `readFen`, so the results are in fen whatever form they were sent in.
 */
import { readFen } from '../money'
import type { Operation } from '../operations'
import { recordReader } from '../read'

/**
 * An unreadable reward counts as 0. The balance `rmb` uses `readFen` directly instead, so that an
 * unknown balance isn't shown as zero.
 */
const reward = (value: unknown) => readFen(value) ?? 0

export const readInviteInfo = recordReader({
  invitecode: '',
  invite_url: '',
  invite_share_text: '',
  rule_text: '',
  risk_text: '',
  last_invite_time: '',
  total_count: 0,
  pending_reward: reward,
  claimed_reward: reward,
  rmb: readFen,
})
export type InviteInfo = ReturnType<typeof readInviteInfo>

/** `prize` is 1 once the reward is claimed. */
export const readInviteRecord = recordReader({
  id: 0,
  avatar: '',
  qq: '新用户',
  money: reward,
  creation_time: '--',
  prize: 0,
  draw_time: '',
})
export type InviteRecord = ReturnType<typeof readInviteRecord>

export const readClaim = recordReader({ money: reward, draw_time: '' })

export interface InvitationOperations {
  app_invite_info: Operation<
    { page: number; limit: number },
    Record<keyof InviteInfo, unknown> & { list: Record<keyof InviteRecord, unknown>[]; has_more: boolean }
  >
  app_invite_claim: Operation<{ id: number }, { money: string; rmb: string; draw_time: string }>
}
