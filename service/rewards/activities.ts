/*
 * Runs the prize draws: shows the offers, charges for a draw, picks a prize by weight and hands it
 * over. Costs and prizes go through the same function, a cost being a negative amount, so an asset
 * type can serve as either. Most prizes are granted at once, but a membership stays pending on its
 * record until the winner redeems it. The offers, their stock and the records live in
 * activityStore.
 */
import type { ActivityOperations } from '../../src/api/rewards/activities'
import { isPast } from '../../src/api/time'
import { ok, refuse, type Area } from '../handlers'
import { profileOf } from '../profile/reviews'
import { grantLevel } from '../shop/membership'
import { earn, pay } from '../wallet/books'
import type { Account, World } from '../world'
import { activityStore, BANNERS, recordOf, type Draw, type Offer, type Prize } from './activities-demo'

/**
 * A visitor without an account counts as level 0, and an offer without a level is open to
 * everyone.
 */
const eligibilityOf = ({ power = 0 }: Offer, account?: Account) =>
  (account?.power ?? 0) >= power ? { eligible: true } : { eligible: false, reason: '仅限星耀及以上会员参与' }

/** The activities' block of the public configuration, as this visitor gets it. */
export const activitiesFor = (world: World, visitor?: Account) => ({
  banners: BANNERS,
  list: activityStore(world).offers.map(offer => {
    // Takes the level and the prizes out of what is spread below: the level is answered by
    // eligibility, the prizes go out as gifts.
    const { prizes, power: _power, ...shown } = offer
    return {
      ...shown,
      eligibility: eligibilityOf(offer, visitor),
      gifts: prizes.map(prize => ({ ...prize, activity_id: offer.id })),
    }
  }),
})

export const activities: Area<ActivityOperations> = world => {
  /** A lower level would replace the winner's own, so the prize stays unredeemed. */
  function beginMembership(account: Account, level: number, days: number) {
    // An equal level passes and goes on to grantLevel; only a lower one refuses.
    if (level < account.power) refuse('当前会员等级更高，奖品将为您保留')
    grantLevel(world, account, level, days)
  }

  /** Adds an amount of an asset; a negative one deducts it. */
  function move(account: Account, type: string, amount: number, bz: string) {
    // Returns the new holding, not a yes or no: 30 held with -10 gives 20, while 3 held with -10
    // refuses.
    const enough = (held: number) => (held + amount >= 0 ? held + amount : refuse('可用额度不足，无法抽奖'))
    const { purses } = activityStore(world)
    if (type === 'rmb' || type === 'rmb_tc') {
      // Prizes and costs are in yuan, the books in fen. Rounding matters because 8.8 * 100 is not
      // exactly 880 in floating point.
      if (amount < 0) pay(world, account, Math.round(-amount * 100), { bz, from: type })
      else earn(world, account, Math.round(amount * 100), { bz, to: type })
    } else if (type === 'kami' || type === 'daili' || type === 'ai_currency') account[type] = enough(account[type])
    else if (type === 'rename_cards') profileOf(world, account).rename_cards += amount
    else if (type.startsWith('vip_')) beginMembership(account, Number(type.slice(4)), amount)
    else purses.set(`${account.uid} ${type}`, enough(purses.get(`${account.uid} ${type}`) ?? 0))
  }

  function issue(account: Account, draw: Draw) {
    // Granting comes before marking. If it refuses, as for a winner of a higher level, the record
    // stays pending and can be redeemed later.
    move(account, draw.gift_type, Number(draw.gift_value), `活动奖品：${draw.gift_name}`)
    Object.assign(draw, { status: 1, pending_redeem: false })
  }

  // Lowers the roll by each weight until it falls below zero. With weights 35 and 60, a random 0.5
  // gives 47.5, then 12.5, then -47.5, so the second prize wins. A name queued in next overrides
  // the roll and is used up even if no prize bears it; the result is then undefined, as it is for
  // an empty list.
  function pick(prizes: Prize[]) {
    const wanted = activityStore(world).next.shift()
    let roll = world.random.next() * prizes.reduce((sum, { probability }) => sum + probability, 0)
    return prizes.find(({ name, probability }) => (wanted ? name === wanted : (roll -= probability) < 0))
  }

  return {
    draw_activity_gift({ activity_id }, { account }) {
      const { offers, draws } = activityStore(world)
      const offer = offers.find(({ id }) => id === activity_id) ?? refuse('活动不存在')
      const { reason } = eligibilityOf(offer, account)
      if (reason) refuse(reason)
      if (isPast(offer.end_time ?? '')) refuse('活动已到期')
      // Prizes out of stock are removed before the pick, so their weight falls to the others
      // instead of producing blanks.
      const prize =
        pick(offer.prizes.filter(({ total_count, remain_count }) => !total_count || remain_count > 0)) ??
        refuse('礼品已经抽完了')
      // The cost is charged before stock and records change, so an account that cannot pay leaves
      // both as they were.
      move(account, offer.condition.asset_type, -offer.condition.consume_amount, `活动抽奖：${offer.title}`)
      // This is the offer's own prize object, so the count lasts for later draws.
      if (prize.total_count) prize.remain_count--
      // The id follows from the number of records, so it stays unique only while none is removed.
      const draw = recordOf(draws.length + 1, account.uid, offer, prize)
      draws.push(draw)
      // A blank is recorded and paid for like any draw, but brings no gift.
      if (prize.type === 'empty') return ok({ gifts: [], miss_count: 1 })
      if (!draw.pending_redeem) issue(account, draw)
      return ok({
        gifts: [
          {
            ...prize,
            value: draw.gift_value,
            activity_id,
            receive_id: draw.receive_id,
            pending_redeem: draw.pending_redeem,
          },
        ],
        miss_count: 0,
      })
    },

    app_activity_redeem({ receive_id }, { account }) {
      const draw =
        activityStore(world).draws.find(draw => draw.uid === account.uid && draw.receive_id === receive_id) ??
        refuse('中奖记录不存在')
      // Keeps a prize from being granted twice, since issue clears the flag.
      if (!draw.pending_redeem) refuse('该奖品已经兑换过了')
      issue(account, draw)
      return ok(null, '兑换成功')
    },

    // Filtering makes a new array, so reversing it to show the newest first leaves the stored
    // order alone.
    app_activity_draw_records: ({ activity_id }, { account }) =>
      ok({
        list: activityStore(world)
          .draws.filter(draw => draw.uid === account.uid && draw.activity_id === activity_id)
          .reverse(),
      }),
  }
}
