/*
 * Keeps a record of who invited whom and lets the host claim a reward for each newcomer. One list
 * per world, oldest first, holds the records; welcome adds to its end, and a claim marks its
 * record there with the time. The info and claim handlers both read it through invitationsOf,
 * which narrows it to one host and puts the newest first.
 */
import type { InvitationOperations } from '../../src/api/wallet/invitations'
import { writeYuan, type Fen } from '../../src/api/money'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { inviteCodeOf } from '../resellers/store'
import { earn } from '../wallet/books'
import { pastEntries } from '../wallet/demo'
import { store, type Account, type World } from '../world'

const REWARD: Fen = 300

/**
 * While claimed is absent the reward still waits; once set, it is the time of the claim.
 */
interface Invitation {
  id: number
  host: number
  qq: string
  avatar: string
  reward: Fen
  time: number
  claimed?: number
}

/** Oldest first. The claimed ones are those that the wallet's books tell of. */
const invitations = store((world): Invitation[] => {
  // The books tell only when a reward was claimed, so the invitation is set one hour before.
  const claimed = pastEntries(world)
    .filter(({ action }) => action === '邀请奖励')
    .map(({ uid, amount, time }) => ({ host: uid, reward: amount, time: time - 3_600_000, claimed: time }))
  // Spread backwards by place among the accounts: index 5 lies 3 days ago.
  const waiting = world.accounts.flatMap(({ invitedBy }, index) =>
    invitedBy ? [{ host: invitedBy, reward: REWARD, time: Date.now() - index * 0.6 * DAY_MS }] : [],
  )
  // Sorted before numbering, so that an id is the place plus one; welcome goes on from the length.
  return [...claimed, ...waiting]
    .toSorted((a, b) => a.time - b.time)
    .map((invitation, index) => ({
      ...invitation,
      id: index + 1,
      qq: String(281_640_357 + index * 73_918_243),
      avatar: `/files/faces/${index + 1}.svg`,
    }))
})

/** Counts a newcomer for whoever has that code. */
export function welcome(world: World, newcomer: Account, invitecode = '') {
  const host = world.accounts.find(account => inviteCodeOf(account) === invitecode)
  if (!host) return
  // Read before invitedBy is set: a list first built after that could count a newcomer already
  // among the accounts twice.
  const all = invitations(world)
  newcomer.invitedBy = host.uid
  all.push({
    id: all.length + 1,
    host: host.uid,
    qq: newcomer.qq,
    avatar: newcomer.avatar,
    reward: REWARD,
    time: Date.now(),
  })
}

export function invitationsOf(world: World, { uid }: Account) {
  const list = invitations(world)
    .filter(({ host }) => host === uid)
    .toReversed()
  const sum = (claimed: boolean) =>
    list.reduce((total, one) => total + (Boolean(one.claimed) === claimed ? one.reward : 0), 0)
  return { list, pending: sum(false), claimed: sum(true) }
}

const describe = ({ id, qq, avatar, reward, time, claimed }: Invitation) => ({
  id,
  qq,
  avatar,
  money: writeYuan(reward),
  creation_time: writeServiceTime(time),
  prize: claimed ? 1 : 0,
  draw_time: claimed ? writeServiceTime(claimed) : '',
})

export const invite: Area<InvitationOperations> = world => ({
  app_invite_info(paging, { account }) {
    const { list, pending, claimed } = invitationsOf(world, account)
    const invitecode = inviteCodeOf(account)
    return ok({
      ...pageOf(list.map(describe), paging),
      invitecode,
      invite_url: `${world.origin}/#/pages/register/register?invitecode=${invitecode}`,
      invite_share_text: '我在用 Norv云验证 管理卡密，你也来试试：{url}',
      rule_text: `每邀请一位开发者注册，可领取 ${writeYuan(REWARD)} 元奖励，领取后计入不可提现余额。`,
      risk_text: '批量注册或邀请自己，奖励将被收回。',
      total_count: list.length,
      pending_reward: writeYuan(pending),
      claimed_reward: writeYuan(claimed),
      last_invite_time: list[0] ? writeServiceTime(list[0].time) : '',
      rmb: writeYuan(account.rmb),
    })
  },

  app_invite_claim({ id }, { account }) {
    // Searching the host's own list makes another host's id count as unknown.
    const invitation =
      invitationsOf(world, account).list.find(other => other.id === Number(id)) ?? refuse('邀请记录不存在')
    if (invitation.claimed) refuse('该奖励已领取')
    // The list is a copy but its records are not, so this mark lasts and a second claim is
    // refused.
    invitation.claimed = Date.now()
    earn(world, account, invitation.reward, { action: '邀请奖励', bz: '好友完成注册' })
    return ok(
      {
        money: writeYuan(invitation.reward),
        rmb: writeYuan(account.rmb),
        draw_time: writeServiceTime(invitation.claimed),
      },
      '领取成功',
    )
  },
})
