/*
 * Charges for a daily sign-in or a make-up day, draws its luck and settles the result on the
 * account. Both ways in meet in sign, which takes the fee, gets a draw, has the day entered in the
 * account's records and then applies penalty, prize and bonuses. The read calls build on
 * checkinFigures and monthOf, and make-up days are checked against the same monthOf that the
 * client sees. Amounts are fen inside and become yuan on the way out.
 */
import type { CheckInOperations } from '../../src/api/rewards/check-in'
import { writeYuan } from '../../src/api/money'
import { serviceDay, writeServiceTime } from '../../src/api/time'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { earn, pay } from '../wallet/books'
import type { Account, World } from '../world'
import { checkinFigures, checkinStore, drawLuck, enterDay, RULES, type Luck } from './check-in-book'

/**
 * Copies the rule with its money in yuan, so a rule with 600 fen is shown as 6 while RULES keeps
 * its fen.
 */
const inYuan = <Rule extends { rmb: number }>(rule: Rule) => ({ ...rule, rmb: rule.rmb / 100 })

/**
 * Worked out once, when the module loads. Money is divided by 100, while quota and probabilities
 * go out as they are.
 */
const TERMS = {
  qiandao_fee: RULES.fee / 100,
  min_reward: RULES.reward[0] / 100,
  max_reward: RULES.reward[1] / 100,
  km_min: RULES.quota[0],
  km_max: RULES.quota[1],
  win_probability: RULES.chances.balance,
  empty_probability: RULES.chances.empty,
  penalty_probability: RULES.chances.penalty,
  penalty_money_min: RULES.penaltyMoney[0] / 100,
  penalty_money_max: RULES.penaltyMoney[1] / 100,
  penalty_kami_min: RULES.penaltyQuota[0],
  penalty_kami_max: RULES.penaltyQuota[1],
  continue_rules: { exact: RULES.streaks.map(inYuan), every: inYuan(RULES.every) },
}

/**
 * The order decides the wording: a draw with both prizes mentions just the balance. It reads the
 * capped luck, so a penalty that was cut to 0 is told as no prize.
 */
function wordsFor({ reward, reward2, penalty_rmb, penalty_kami }: Luck) {
  if (reward) return `抽中余额 <b>${writeYuan(reward)}</b> 元`
  if (reward2) return `抽中卡密额度 <b>${reward2}</b>`
  return penalty_rmb || penalty_kami ? '手气欠佳，抽到了一点小惩罚' : '这次没有抽中奖励'
}

/**
 * Doesn't check whether the day is already signed. signToday and buqian do that before they call
 * it, and a new caller must too.
 */
function sign(world: World, account: Account, date: string, fee: number) {
  const book = checkinStore(world)
  const is_buqian = date !== serviceDay(book.now())
  const name = is_buqian ? `补签 ${date}` : '每日签到'
  // The fee goes first, so the caps below are measured on what remains. With 300 fen and a fee of
  // 100, a penalty of 500 is cut to 200.
  pay(world, account, fee, { bz: `${name}费用` })
  // A draw queued in the book is used up before chance gets its turn.
  const drawn = book.next.shift() ?? drawLuck(world.random)
  // A penalty takes no more than there is.
  const luck = {
    ...drawn,
    penalty_rmb: Math.min(drawn.penalty_rmb ?? 0, account.rmb + account.rmb_tc),
    penalty_kami: Math.min(drawn.penalty_kami ?? 0, account.kami),
  }
  // Drops the first eleven characters, the date and its separator, since the date is passed on its
  // own.
  const time = writeServiceTime(book.now()).slice(11)
  const { record, continueBonus, milestoneBonus } = enterDay(
    book.recordsOf(account),
    { date, time, is_buqian },
    luck,
    fee,
  )
  // Taken before the prize is added, because the cap was worked out without the prize.
  pay(world, account, record.penalty_rmb, { bz: `${name}惩罚` })
  earn(world, account, record.reward + continueBonus + milestoneBonus, { bz: `${name}奖励` })
  // Quota is a count and not money, so it bypasses the wallet books. The cap above keeps this from
  // going below zero.
  account.kami += record.reward2 - record.penalty_kami
  return ok(null, `${wordsFor(luck)}<br/>已扣除${is_buqian ? '补签' : '签到'}费用 ${writeYuan(fee)} 元`, {
    reward2: record.reward2,
    penalty_kami: record.penalty_kami,
    continue: checkinFigures(world, account).streak,
    money: writeYuan(record.money),
    continue_bonus: writeYuan(continueBonus),
    milestone_bonus: writeYuan(milestoneBonus),
  })
}

export const signToday = (world: World, account: Account) =>
  checkinFigures(world, account).doneToday
    ? refuse('今天已经签到过了')
    : sign(world, account, serviceDay(checkinStore(world).now()), RULES.fee)

export const checkIn: Area<CheckInOperations> = world => {
  const book = checkinStore(world)
  // A function rather than a value, so that the day moves on with the book's clock while the
  // service runs.
  const today = () => serviceDay(book.now())

  function monthOf(account: Account, month = today().slice(0, 7)) {
    const signed = book
      .recordsOf(account)
      .filter(({ date }) => date.startsWith(month))
      .map(({ date, is_buqian }) => ({ date, is_buqian }))
    // On the 15th this is 14: today is left out because it can still be signed in the normal way.
    // For another month it is 0, which leaves the missed list empty.
    const daysPast = today().startsWith(month) ? Number(today().slice(8)) - 1 : 0
    const missed = Array.from(
      { length: daysPast },
      (_, index) => `${month}-${String(index + 1).padStart(2, '0')}`,
    ).filter(date => !signed.some(day => day.date === date))
    const madeUp = signed.filter(({ is_buqian }) => is_buqian).length
    // Each make-up in the month raises the price by one step, so after two of them the third costs
    // three steps.
    const fee = RULES.makeUpStep * (madeUp + 1)
    return { signed, missed, fee, terms: { buqian_enabled: 1, buqian_count: madeUp, buqian_fee: writeYuan(fee) } }
  }

  return {
    qdcount(_, { account }) {
      const { doneToday, streak, total, earned } = checkinFigures(world, account)
      // sign pays the milestone bonus along with the day itself, so a rule that is reached is
      // shown as claimed too. The summary's next is the first unreached rule in the order of
      // RULES.milestones.
      const milestones = RULES.milestones.map(rule => ({
        ...inYuan(rule),
        reached: total >= rule.days,
        claimed: total >= rule.days,
      }))
      return ok(null, '', {
        ...TERMS,
        ...monthOf(account).terms,
        is_qd_today: Number(doneToday),
        continue: streak,
        my_total: total,
        rewardcount: writeYuan(earned),
        count1: 326 + world.accounts.filter(other => checkinFigures(world, other).doneToday).length,
        count2: 512,
        milestone_progress: milestones,
        milestone_summary: { total_days: total, next: milestones.find(({ reached }) => !reached) },
      })
    },

    qiandao_dates({ month }, { account }) {
      const { signed, missed, terms } = monthOf(account, month)
      return ok({
        month,
        signed,
        missed,
        signed_count: signed.length,
        missed_count: missed.length,
        ...terms,
        next_buqian_fee: terms.buqian_fee,
      })
    },

    qiandao: (_, { account }) => signToday(world, account),

    buqian({ date }, { account }) {
      // Looks at the current month, so a date in another month, today or a day already signed
      // isn't in missed and is refused.
      const { missed, fee } = monthOf(account)
      return missed.includes(date) ? sign(world, account, date, fee) : refuse('该日期无需补签')
    },

    qiandao_list(fields, { account }) {
      // toReversed makes a copy, which leaves the stored order alone for the code that enters
      // days.
      const { total, list } = pageOf(book.recordsOf(account).toReversed(), fields)
      return ok({
        total,
        list: list.map(row => ({
          ...row,
          reward: writeYuan(row.reward),
          penalty_rmb: writeYuan(row.penalty_rmb),
          money: writeYuan(row.money),
        })),
      })
    },
  }
}
