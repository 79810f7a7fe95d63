/*
 * Lets transfers, gifts and sponsor messages reach an app that keeps asking for news. There is no
 * timer: each question first checks through isTime whether something is due, creates it if so, and
 * then answers with what the phone hasn't seen. Gifts and broadcasts are kept in the one Notices
 * object of the world, while transfers live in the wallet's ledger and are only filtered here.
 * Gifts are acknowledged and signed for in separate steps, and only signing credits the account.
 */
import type { AdminGiftReceipt, NoticeOperations, SponsorBroadcast } from '../../src/api/system/notices'
import { isPast, writeServiceTime } from '../../src/api/time'
import { broadcasts, gifts, senders } from './demo'
import { ok, refuse, type Area } from '../handlers'
import { earn } from '../wallet/books'
import { ledgerOf, receiptOf } from '../wallet/ledger'
import { personOf } from '../wallet/people'
import { store, type Account, type World } from '../world'

export interface Grant extends AdminGiftReceipt {
  receive_id: string
  to: Account
  /**
   * Set once a phone has shown that it got the notice; the gift is then no longer listed but can
   * still be signed for.
   */
  acknowledged?: true
  signed_at?: string
  expire_at?: string
  hidden?: true
}

/** What arrives while the app is open. Tests let it arrive at once: `noticesOf(app.service.world).transfer(account, 88)`. */
export const noticesOf = store(world => new Notices(world))

class Notices {
  readonly grants: Grant[] = []
  readonly broadcasts: SponsorBroadcast[] = []
  /** The newest receipt that a phone of each account has confirmed, for its other phones. */
  readonly told = new Map<Account, number>()
  /**
   * For each kind of event, the time in milliseconds from which it may happen next.
   */
  private readonly moments = new Map<string, number>()
  private lastId = 0

  constructor(private readonly world: World) {}

  /** Phones store the last id, so ids must keep rising across restarts of the service. */
  private nextId() {
    // Two ids asked for in the same millisecond still differ: 5000 is followed by 5001.
    return (this.lastId = Math.max(Date.now(), this.lastId + 1))
  }

  /** The receipts of everybody, oldest first. */
  get transfers() {
    return ledgerOf(this.world).receipts
  }

  transfer(to: Account, yuan: number, { sender_uid } = this.world.random.pick(senders)) {
    const from = personOf(this.world, sender_uid)
    // Amounts are whole cents. Rounding is needed because 0.29 * 100 gives 28.999999999999996 in
    // floating point.
    const amount = Math.round(yuan * 100)
    // Credit the sender first, so that nobody runs out of money in a long demo.
    earn(this.world, from, amount, { action: '提成', bz: '卡密销售', to: 'rmb_tc' })
    ledgerOf(this.world).send({ from, to, amount, type: 'rmb_tc', delay: 0 })
  }

  grant(to: Account, gift: AdminGiftReceipt = this.world.random.pick(gifts)) {
    this.grants.push({ ...gift, to, receive_id: String(this.nextId()), created_at: writeServiceTime() })
  }

  sponsor(broadcast: Omit<SponsorBroadcast, 'id'> = this.world.random.pick(broadcasts)) {
    this.broadcasts.push({ ...broadcast, id: this.nextId() })
  }

  /** In the demo things happen by themselves: once so many seconds after the first question, then every few minutes. */
  isTime(what: string, first: number) {
    const now = Date.now()
    // With `first` at 16, a question at second 0 only sets the moment to second 16. One at second
    // 20 returns true and moves the next moment to 120 to 420 seconds later. While the world isn't
    // lively the moment stays put, so an overdue event comes at the first question after that
    // changes.
    const moment = this.moments.get(what) ?? now + first * 1000
    const come = this.world.lively && now >= moment
    this.moments.set(what, come ? now + this.world.random.between(120, 420) * 1000 : moment)
    return come
  }
}

export const notices: Area<NoticeOperations> = world => {
  const all = noticesOf(world)

  return {
    app_transfer_receipts({ known_uid, after_id }, { account }) {
      // The uid in the key gives each account its own clock.
      if (all.isTime(`transfer ${account.uid}`, 16)) all.transfer(account, world.random.between(10, 300))
      // The position counts only if the phone reports it for this very account. A phone that last
      // knew another one is answered from what this account's phones confirmed, or from 0. It must
      // be stored before the next line reads it.
      if (Number(known_uid) === account.uid) all.told.set(account, Number(after_id))
      const after = all.told.get(account) ?? 0
      const list = all.transfers
        .filter(({ id, transfer }) => transfer.to === account && id > after && transfer.state === 'completed')
        .map(receiptOf)
      // Receipts run oldest first, so the last one is the newest. With nothing new the phone gets
      // its old position back.
      return ok({ uid: account.uid, latest_id: list.at(-1)?.id ?? after, list })
    },

    app_transfer_reject({ transfer_no }, { account }) {
      ledgerOf(world).reject(account, transfer_no)
      return ok(null)
    },

    app_sponsor_broadcast({ since_id, limit }) {
      // One clock for everybody, since all accounts see the same broadcasts.
      if (all.isTime('broadcast', 34)) all.sponsor()
      // When more than `limit` are new, the oldest of them are dropped. latest_id ignores both
      // filters, so the phone moves past those as well.
      return ok({
        latest_id: all.broadcasts.at(-1)?.id ?? 0,
        list: all.broadcasts.filter(({ id }) => id > Number(since_id)).slice(-Number(limit)),
      })
    },

    app_admin_gift_receipts(_, { account }) {
      if (all.isTime(`gift ${account.uid}`, 50)) all.grant(account)
      // A gift is repeated in each answer until it is acknowledged. `to` is taken out because it
      // holds the whole account of the recipient.
      return ok({
        list: all.grants
          .filter(({ to, acknowledged }) => to === account && !acknowledged)
          .map(({ to: _to, ...gift }) => gift),
      })
    },

    app_admin_gift_receipts_ack({ receive_ids }, { account }) {
      // The ids come as a JSON array in text form. They must be strings in it, as includes doesn't
      // match the number 5 with "5".
      const ids: string[] = JSON.parse(receive_ids)
      for (const grant of all.grants)
        if (grant.to === account && ids.includes(grant.receive_id)) grant.acknowledged = true
      return ok(null)
    },

    app_admin_gift_sign({ receive_id }, { account }) {
      const grant =
        all.grants.find(grant => grant.to === account && grant.receive_id === receive_id) ?? refuse('礼品不存在')
      // Together with setting `signed` before the credit, this keeps a gift from being credited
      // twice.
      if (grant.signed) refuse('该礼品已签收', 1, { error: 'already_signed' })
      if (isPast(grant.expire_at ?? '')) refuse('已超过签收截止时间')
      grant.signed = true
      grant.signed_at = writeServiceTime()
      // The type doubles as the name of the account's field; the test also narrows it to the two
      // that exist as such.
      if (grant.gift_type === 'kami' || grant.gift_type === 'ai_currency')
        account[grant.gift_type] += Number(grant.quantity)
      return ok(null)
    },
  }
}
