/*
 * Moves an application from one account to another, at once or after a delay, and keeps the
 * history of such moves. A submit is checked, then transferApp writes two things: a history row
 * and a transfer mark on the application itself. The owner doesn't change here; appStore does that
 * on the first read after the mark falls due. A cancel therefore has to clear the mark as well as
 * stamp the row. Whether a row is pending, done or canceled is worked out from its times when it
 * is read.
 */
import {
  readAppReceiver,
  readAppSummary,
  TransferStatus,
  type AppTransferOperations,
  type AppTransferRecord,
} from '../../src/api/apps/app-transfers'
import { MEMBER_LEVELS } from '../../src/api/account/profile'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import { maskEmail } from '../accounts/mailed-codes'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { useTicket } from '../security/danger'
import { store, type Account, type World } from '../world'
import type { DemoApp } from './records'
import { appOf, appsOf, appStore, changeableApp } from './store'

/**
 * Accounts are held as objects, so the code below tells sender from receiver by identity. The
 * application's name is copied in, which keeps the row as it was after a rename.
 */
interface Transfer {
  id: number
  from: Account
  to: Account
  appid: number
  app_name: string
  minutes: number
  /** When it takes effect, or took it. */
  at: number
  canceledAt?: number
  request_id?: string
}

/**
 * The keys are delays in minutes and double as the list of delays that submit accepts: 30 passes,
 * 20 has no entry and is refused.
 */
const MODES: Record<number, string> = {
  0: '实时转让',
  10: '10 分钟转让',
  30: '30 分钟转让',
  60: '1 小时转让',
  1440: '24 小时转让',
}

/** How many applications each member level may have. */
const APP_LIMITS = [3, 10, 20, 50, 100, 200]

/** Newest first. */
export const appTransferStore = store((world): Transfer[] => {
  const [developer, studio, friend] = world.accounts
  if (!developer || !studio || !friend) return []
  const ago = (days: number) => Date.now() - days * DAY_MS
  const underWay = appStore(world).flatMap(({ id, name, transfer }) =>
    transfer && id === 5
      ? [{ from: developer, to: studio, appid: id, app_name: name, minutes: 1440, at: transfer.at }]
      : [],
  )
  return [
    ...underWay,
    {
      from: developer,
      to: friend,
      appid: 4,
      app_name: '答题小帮手',
      minutes: 30,
      at: ago(12.3),
      canceledAt: ago(12.31),
    },
    { from: studio, to: developer, appid: 3, app_name: '云剪辑大师', minutes: 0, at: ago(58.6) },
  ].map((transfer, place, all) => ({ ...transfer, id: all.length - place }))
})

/**
 * A cancel wins over the clock. Otherwise a row sent with a delay of 10 minutes is pending until
 * its time is reached and done from then on; an instant one, due at the moment it was sent, is
 * done straight away.
 */
const stateOf = ({ canceledAt, at }: Transfer) => (canceledAt ? 'canceled' : at > Date.now() ? 'pending' : 'done')

function recordOf(transfer: Transfer, viewer: Account): AppTransferRecord {
  const { id, from, to, appid, app_name, minutes, at, canceledAt } = transfer
  const state = stateOf(transfer)
  const other = from === viewer ? to : from
  return {
    id,
    appid,
    app_name,
    direction: from === viewer ? 'out' : 'in',
    counterparty_display_name: other.name,
    counterparty_username: other.user,
    delay_minutes: minutes,
    status: state === 'done' ? 1 : TransferStatus[state],
    status_text: { done: '已完成', pending: '待转让', canceled: '已撤回' }[state],
    time: writeServiceTime(canceledAt ?? at),
    arrival_time: writeServiceTime(at),
    can_cancel: from === viewer && state === 'pending',
  }
}

function answerOf(transfer: Transfer) {
  const { appid, app_name, to, at } = transfer
  // A repeated request can land here after its transfer was withdrawn; it is refused rather than
  // reported as a success.
  if (transfer.canceledAt) refuse('这笔转让已撤回，请重新发起')
  return ok({
    status: stateOf(transfer),
    appid,
    app_name,
    receiver_username: to.user,
    receiver_display_name: to.name,
    arrival_time: writeServiceTime(at),
  })
}

export function transferApp(
  world: World,
  from: Account,
  to: Account,
  app: DemoApp,
  minutes: number,
  request_id?: string,
) {
  // Applications on their way to the receiver don't show up in appsOf yet, so they are counted
  // separately. At level 0, with a limit of 3, two owned and one promised make 3, and the next is
  // refused. A level without an entry counts as 0 and can receive nothing.
  const promised = appStore(world).filter(({ transfer }) => transfer?.to === to.uid)
  if (appsOf(world, to).length + promised.length >= (APP_LIMITS[to.power] ?? 0)) refuse('接收方应用数量已达上限')
  const transfers = appTransferStore(world)
  // The id is the row count plus one, taken before the new row goes in: after rows 3, 2 and 1
  // comes 4. This holds as long as rows are kept for good.
  const transfer = {
    id: transfers.length + 1,
    from,
    to,
    appid: app.id,
    app_name: app.name,
    minutes,
    at: Date.now() + minutes * 60_000,
    request_id,
  }
  transfers.unshift(transfer)
  // The mark must carry the same time as the row, since appStore moves the application by the one
  // and stateOf judges by the other.
  app.transfer = { to: to.uid, receiver: to.user, at: transfer.at }
  return transfer
}

export const appTransfers: Area<AppTransferOperations> = world => {
  function receiverOf(sender: Account, uid: string) {
    const receiver = world.accounts.find(account => String(account.uid) === uid) ?? refuse('接收方不存在')
    if (receiver === sender) refuse('不能转让给自己')
    if (receiver.trouble === 'banned' || receiver.trouble === 'frozen') refuse('接收方账号状态异常，无法接收应用')
    return receiver
  }

  return {
    app_application_transfer_info: ({ appid }, { account }) => ok(readAppSummary(appOf(world, account, appid))),
    app_application_transfer_recent(_fields, { account }) {
      const sent = appTransferStore(world).filter(({ from }) => from === account)
      // With the newest first, find gives the latest row for a receiver, so older rows to the same
      // one drop out.
      const list = sent
        .filter(transfer => sent.find(({ to }) => to === transfer.to) === transfer)
        .slice(0, 6)
        .map(({ to, app_name, minutes }) => ({
          receiver_uid: to.uid,
          receiver_username: to.user,
          receiver_display_name: to.name,
          receiver_avatar: to.avatar,
          app_name,
          delay_minutes: minutes,
          delay_text: MODES[minutes] ?? '',
        }))
      return ok({ list })
    },
    app_application_transfer_receiver({ receiver_uid }, { account }) {
      const { uid, user, name, avatar, gxqm, power, qq, email } = receiverOf(account, receiver_uid)
      return ok(
        readAppReceiver({
          uid,
          username: user,
          display_name: name,
          avatar,
          signature: gxqm,
          power_name: MEMBER_LEVELS[power],
          app_count: appsOf(world, { uid }).length,
          app_limit: APP_LIMITS[power],
          masked_qq: qq.replace(/^(..).*(..)$/, '$1***$2'),
          masked_email: maskEmail(email),
        }),
      )
    },
    app_application_transfer_submit(
      { appid, receiver_uid, receiver_username, delay_minutes, request_id, danger_ticket },
      { account },
    ) {
      useTicket(world, account.uid, 'app_transfer', danger_ticket)
      // This lookup has to come before changeableApp: the first request has left the application
      // pending or already with its new owner, and a retry would be refused there instead of
      // getting its answer.
      const known = appTransferStore(world).find(
        transfer => transfer.from === account && transfer.request_id === (request_id || refuse('缺少请求编号')),
      )
      if (known) return answerOf(known)

      const app = changeableApp(world, account, appid)
      const to = receiverOf(account, receiver_uid)
      const minutes = Number(delay_minutes)
      if (to.user !== receiver_username) refuse('接收方账号与UID不匹配')
      if (!MODES[minutes]) refuse('转让方式不正确')
      return answerOf(transferApp(world, account, to, app, minutes, request_id))
    },
    app_application_transfer_records({ direction, status, ...paging }, { account }) {
      const { total, list } = pageOf(
        appTransferStore(world).filter(
          transfer =>
            ((direction !== 'in' && transfer.from === account) || (direction !== 'out' && transfer.to === account)) &&
            (status === 'all' || status === stateOf(transfer)),
        ),
        paging,
      )
      return ok({ total, list: list.map(transfer => recordOf(transfer, account)) })
    },
    app_application_transfer_cancel({ id }, { account }) {
      const transfer =
        appTransferStore(world).find(transfer => transfer.id === Number(id) && transfer.from === account) ??
        refuse('转让记录不存在')
      if (stateOf(transfer) !== 'pending') refuse('这笔转让已生效或已撤回，无法撤回')
      // Clearing the mark is what stops appStore from moving the application. It comes before the
      // stamp, so that if appOf refuses, the row doesn't claim a cancel that never happened.
      appOf(world, account, transfer.appid).transfer = undefined
      transfer.canceledAt = Date.now()
      return ok(null, '已撤回')
    },
  }
}
