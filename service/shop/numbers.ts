/*
 * Sells, renews, changes and takes back the numbers of the book. Both ways of buying meet in sell,
 * which checks, takes payment, enters the holder and puts the number on. What an account holds is
 * found through heldBy, whose entries and holders are the book's own objects, so that setting a
 * field on them changes the book. Expired numbers remain held until they are recycled.
 */
import { writeYuan } from '../../src/api/money'
import type { PrettyNumberOperations } from '../../src/api/wallet/pretty-numbers'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { earn, pay } from '../wallet/books'
import { everybody } from '../wallet/people'
import type { Account } from '../world'
import { appraise, numberBook, SETTINGS, wornNumber, type NumberEntry } from './number-book'

const TERM_MS = SETTINGS.expire_days * DAY_MS

/**
 * A price of 8800 fen returns 6160 while the term runs, and nothing after it.
 */
const refundOf = (number: string, until: number) =>
  until > Date.now() ? Math.round((appraise(number).price * (100 - SETTINGS.recycle_rate)) / 100) : 0

export const prettyNumbers: Area<PrettyNumberOperations> = world => {
  const heldBy = ({ uid }: Account) =>
    numberBook(world).flatMap(entry => (entry.holder?.uid === uid ? [{ entry, holder: entry.holder }] : []))
  // Finds only the account's own numbers; any other id is refused as unknown.
  const own = (account: Account, id: string) =>
    heldBy(account).find(({ entry }) => entry.id === Number(id)) ?? refuse('靓号不存在')

  // At most one number is worn; without an entry none matches and all come off.
  function wear(account: Account, worn?: NumberEntry) {
    for (const { entry, holder } of heldBy(account)) holder.worn = entry === worn
  }

  /** The number as the book has it, or would have it. */
  function freeEntry(number: string): NumberEntry {
    if (!/^[1-9]\d{4,9}$/.test(number)) refuse('靓号须为 5 到 10 位数字，且不能以 0 开头')
    const book = numberBook(world)
    // A number new to the book gets only a provisional entry, which sell stores; a quote leaves
    // the book as it was.
    const entry = book.find(other => other.number === number) ?? { id: book.length + 1, number, recommend: false }
    // An expired holder still blocks the number, and so does anyone's real uid.
    return entry.holder || everybody(world).some(({ uid }) => String(uid) === number) ? refuse('该号码已被占用') : entry
  }

  function sell(account: Account, number: string) {
    const entry = freeEntry(number)
    // Expired numbers count towards the limit too.
    if (heldBy(account).length >= SETTINGS.max_own) refuse(`最多拥有 ${SETTINGS.max_own} 个靓号`)
    pay(world, account, appraise(number).price, { bz: `购买靓号 ${number}` })
    entry.holder = { uid: account.uid, since: Date.now(), until: Date.now() + TERM_MS, worn: false }
    // Puts a known entry back where it was and a new one at the end, which keeps id and place in
    // step.
    numberBook(world)[entry.id - 1] = entry
    // Only after the entry is in the book can heldBy find it.
    wear(account, entry)
    return ok(null, '购买成功，已为你换上')
  }

  return {
    app_lh_list({ type, sort, keyword = '', page, pageSize }, { visitor }) {
      // 1 for asc, -1 for desc; otherwise 0, which leaves the book's order.
      const direction = Number(sort === 'asc') - Number(sort === 'desc')
      // Takes the holder out, so that the list tells only whether a number is taken, and sorts
      // before prices turn into text.
      const found = numberBook(world)
        .map(({ holder, ...entry }) => ({ ...entry, ...appraise(entry.number), status: holder ? 1 : 0 }))
        .filter(offer => (type === 'all' || offer.type === type) && offer.number.includes(keyword))
        .toSorted((a, b) => direction * (a.price - b.price))
        .map(offer => ({ ...offer, price: writeYuan(offer.price) }))
      return ok({
        ...pageOf(found, { page, limit: pageSize }),
        balance: visitor ? writeYuan(visitor.rmb + visitor.rmb_tc) : '',
        settings: SETTINGS,
      })
    },

    app_lh_buy: ({ id }, { account }) =>
      sell(account, numberBook(world)[Number(id) - 1]?.number ?? refuse('靓号不存在')),

    app_lh_custom_quote({ number }, { account: _signedIn }) {
      const { type, grade, price } = appraise(freeEntry(number).number)
      return ok({ number, pattern: type, grade_name: grade, grade, price: writeYuan(price) })
    },

    app_lh_custom_buy: ({ number }, { account }) => sell(account, number),

    app_my_lh_list(_fields, { account }) {
      const list = heldBy(account)
        .toSorted((a, b) => b.holder.since - a.holder.since)
        .map(({ entry: { id, number }, holder }) => {
          const { type, grade, price } = appraise(number)
          return {
            id,
            number,
            type,
            grade,
            buy_price: writeYuan(price),
            buy_time: writeServiceTime(holder.since),
            expire_time: writeServiceTime(holder.until),
            expired: holder.until <= Date.now(),
            is_current: holder.worn,
            recycle_refund: writeYuan(refundOf(number, holder.until)),
            recycle_rate: String(holder.until > Date.now() ? SETTINGS.recycle_rate : 100),
          }
        })
      return ok({ list, current_lh: wornNumber(world, account), own_count: list.length, max_own: SETTINGS.max_own })
    },

    app_lh_change({ id }, { account }) {
      const { entry, holder } = own(account, id)
      if (holder.until <= Date.now()) refuse('靓号已到期，请先续费')
      wear(account, entry)
      return ok(null, '切换成功')
    },

    app_lh_unbind(_fields, { account }) {
      wear(account)
      return ok(null, '已恢复真实 UID')
    },

    app_lh_renew({ id }, { account }) {
      const {
        entry: { number },
        holder,
      } = own(account, id)
      pay(world, account, appraise(number).price, { bz: `续费靓号 ${number}` })
      // Renewing early loses nothing: 10 days left become 375. The worn flag stays, so an expired
      // number that was worn shows again.
      holder.until = Math.max(Date.now(), holder.until) + TERM_MS
      return ok(null, '续费成功')
    },

    app_lh_recycle({ id }, { account }) {
      const { entry, holder } = own(account, id)
      earn(world, account, refundOf(entry.number, holder.until), { action: '退款', bz: `回收靓号 ${entry.number}` })
      // The entry itself stays in the book and is free to buy again.
      entry.holder = undefined
      return ok(null, '回收成功')
    },
  }
}
