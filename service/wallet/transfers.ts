/*
 * Answers the requests for sending, listing, speeding up and withdrawing transfers. It checks and
 * translates what the client sends, leaves money and states to the ledger, and describes the
 * outcome for the account that asks. Handlers that speed up or withdraw a transfer first get it
 * through `pending`, which refuses one that isn't the sender's or no longer waits. Answers to
 * submissions are remembered per account and request id, so a repeat doesn't pay twice.
 */
import { BALANCE_NAMES, writeYuan } from '../../src/api/money'
import { MEMBER_LEVELS } from '../../src/api/account/profile'
import { writeServiceTime } from '../../src/api/time'
import { TransferStatus, type TransferOperations } from '../../src/api/wallet/transfers'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { useTicket } from '../security/danger'
import type { Account, World } from '../world'
import { amountOf, BALANCE_OPTIONS, balancesOf, balanceTypeOf } from './balances'
import { ledgerOf, type Transfer } from './ledger'
import { personOf } from './people'

const DELAYS: Record<string, string | undefined> = {
  0: '实时到账',
  10: '10 分钟到账',
  30: '30 分钟到账',
  60: '1 小时到账',
  1440: '24 小时到账',
}
const STATES = { completed: '已完成', rejected: '已拒收', pending: '待到账', withdrawn: '已撤回' }

function receiverOf(world: World, sender: Account, uid: string) {
  const receiver = personOf(world, uid)
  if (receiver === sender) refuse('不能给自己转账')
  return receiver.trouble === 'banned' || receiver.trouble === 'frozen'
    ? refuse('收款账号状态异常，无法收款')
    : receiver
}

/**
 * Written from the viewer's side: the sender sees 'out' and the receiver's name, the receiver 'in'
 * and the sender's name. While the transfer is pending, `time` is when it is due to arrive,
 * otherwise when it was sent.
 */
function recordOf({ transfer_no, from, to, amount, type, state, time, arrival }: Transfer, viewer: Account) {
  const sent = from === viewer
  const other = sent ? to : from
  return {
    transfer_no,
    direction: sent ? ('out' as const) : ('in' as const),
    direction_text: sent ? '转给' : '来自',
    counterparty_display_name: other.name,
    counterparty_username: other.user,
    amount: writeYuan(amount),
    balance_type_text: BALANCE_NAMES[type],
    status: TransferStatus[state],
    status_text: STATES[state],
    time: writeServiceTime(state === 'pending' ? arrival : time),
    arrival_time: writeServiceTime(arrival),
    can_cancel: sent && state === 'pending',
  }
}

/**
 * `current_balance` is the sender's, in the balance he paid from, so this must run after `send`
 * has charged it.
 */
const resultOf = ({ transfer_no, from, to, amount, type, state, arrival }: Transfer) => ({
  transfer_no,
  status: state,
  amount: writeYuan(amount),
  receiver_username: to.user,
  receiver_display_name: to.name,
  arrival_time: writeServiceTime(arrival),
  current_balance: writeYuan(from[type]),
})

export const transfers: Area<TransferOperations> = world => {
  const answers = new Map<string, ReturnType<typeof resultOf>>()
  const newestFirst = () => ledgerOf(world).transfers.toReversed()

  return {
    app_transfer_config: (_, { account }) => ok({ enabled: 1, ...balancesOf(account), balance_types: BALANCE_OPTIONS }),

    app_transfer_recent(_, { account }) {
      const sent = newestFirst().filter(({ from }) => from === account)
      // Keeps the newest transfer to each receiver, since `find` returns the first match: if the
      // transfers went to 20418, 18865 and 20418, newest first, the third is dropped.
      const list = sent
        .filter(transfer => transfer === sent.find(({ to }) => to === transfer.to))
        .slice(0, 8)
        .map(({ to, amount, delay, type }) => ({
          receiver_uid: String(to.uid),
          receiver_username: to.user,
          receiver_avatar: to.avatar,
          amount: writeYuan(amount),
          delay_text: DELAYS[delay] ?? '',
          balance_type: type,
        }))
      return ok({ list })
    },

    app_transfer_receiver({ receiver_uid }, { account }) {
      const { uid, user, name, avatar, gxqm, power, qq, email } = receiverOf(world, account, receiver_uid)
      // The masks keep two characters at both ends of the qq, so 20418472 becomes 20****72, and
      // the first two plus the domain of the email.
      return ok({
        uid: String(uid),
        username: user,
        display_name: name,
        avatar,
        account_status: '账号正常',
        signature: gxqm,
        power_name: MEMBER_LEVELS[power] ?? '',
        masked_qq: qq.replace(/^(..).*(..)$/, '$1****$2'),
        masked_email: email.replace(/^(..).*(@.*)$/, '$1***$2'),
      })
    },

    app_transfer_submit(
      { receiver_uid, receiver_username, balance_type, amount, delay_minutes, request_id, danger_ticket },
      { account },
    ) {
      useTicket(world, account.uid, 'transfer', danger_ticket)
      // The uid is part of the key, so equal request ids from two accounts don't meet.
      const request = `${account.uid} ${request_id || refuse('缺少请求编号')}`
      const known = answers.get(request)
      // Gives the first answer as it was, even if the transfer has arrived or been withdrawn
      // since.
      if (known) return ok(known)
      const to = receiverOf(world, account, receiver_uid)
      if (to.user !== receiver_username) refuse('收款账号与 UID 不匹配')
      // Makes the conversion by `Number` below yield one of the five known delays, where 0 means
      // that `send` delivers at once.
      if (!Object.hasOwn(DELAYS, delay_minutes)) refuse('到账方式不正确')
      const answer = resultOf(
        ledgerOf(world).send({
          from: account,
          to,
          amount: amountOf(amount, 1, 9_999_999_999),
          type: balanceTypeOf(balance_type),
          delay: Number(delay_minutes),
        }),
      )
      // Reached only when `send` went through, so a refused request isn't remembered and can be
      // tried again under the same id.
      answers.set(request, answer)
      return ok(answer)
    },

    app_transfer_records({ direction, balance_type, ...paging }, { account }) {
      // Works by exclusion: 'in' rules out what he sent, 'out' what he received, and another value
      // keeps both.
      const his = newestFirst().filter(
        ({ from, to, type }) =>
          ((direction !== 'in' && from === account) || (direction !== 'out' && to === account)) &&
          (balance_type === 'all' || balance_type === type),
      )
      const { list, has_more } = pageOf(his, paging)
      return ok({ list: list.map(transfer => recordOf(transfer, account)), has_more })
    },

    app_transfer_arrive_now({ transfer_no }, { account }) {
      const ledger = ledgerOf(world)
      ledger.arrive(ledger.pending(account, transfer_no))
      return ok(null)
    },

    app_transfer_cancel({ transfer_no }, { account }) {
      const ledger = ledgerOf(world)
      ledger.withdraw(ledger.pending(account, transfer_no))
      return ok(null)
    },
  }
}
