/*
 * Keeps the transfers between accounts and moves their money through `pay` and `earn`. A transfer
 * starts as pending, then either arrives or is withdrawn; an arrived one can still be rejected.
 * `arrive` and `withdraw` don't check the state themselves, so it must be settled before them, by
 * `pending`, `send` or `arriveDue`. Accounts are compared by identity, so `from` and `to` must be
 * the very objects that the world holds.
 */
import { BALANCE_NAMES, writeYuan, type BalanceType, type Fen } from '../../src/api/money'
import type { TransferStatus } from '../../src/api/wallet/transfers'
import { writeServiceTime } from '../../src/api/time'
import { refuse } from '../handlers'
import { store, type Account, type World } from '../world'
import { earn, pay } from './books'
import { past } from './demo'
import { serial } from './serial'

export interface Transfer {
  transfer_no: string
  from: Account
  to: Account
  amount: Fen
  type: BalanceType
  /** Minutes. */
  delay: number
  state: keyof typeof TransferStatus
  time: number
  arrival: number
}

interface Receipt {
  /**
   * At least the clock, and above the last id: two arrivals in the same millisecond t get t and t
   * + 1.
   */
  id: number
  transfer: Transfer
}

/** Money between people. It leaves the sender at once, and reaches the receiver when it arrives. */
class Ledger {
  /** Oldest first. */
  readonly transfers: Transfer[]
  readonly receipts: Receipt[] = []

  constructor(private readonly world: World) {
    // Copies, because states change here while `pastEntries` may still be built from `past` later.
    // If it then found a withdrawal made at runtime, it would count a refund that `books` already
    // has.
    this.transfers = past(world).transfers.map(transfer => ({ ...transfer }))
  }

  send(wanted: Pick<Transfer, 'from' | 'to' | 'amount' | 'type' | 'delay'>) {
    pay(this.world, wanted.from, wanted.amount, { action: '转账', bz: `转给 ${wanted.to.name}`, from: wanted.type })
    const time = Date.now()
    const transfer: Transfer = {
      ...wanted,
      transfer_no: serial('ZZ', this.transfers.length),
      state: 'pending',
      time,
      arrival: time + wanted.delay * 60_000,
    }
    this.transfers.push(transfer)
    if (!wanted.delay) this.arrive(transfer)
    return transfer
  }

  arrive(transfer: Transfer) {
    transfer.state = 'completed'
    // A transfer delivered early takes the present time, while an overdue one keeps its planned
    // time: due at 12:10 and handled at 12:25, it shows 12:10.
    transfer.arrival = Math.min(transfer.arrival, Date.now())
    earn(this.world, transfer.to, transfer.amount, {
      action: '收款',
      bz: `来自 ${transfer.from.name}`,
      to: transfer.type,
    })
    // Phones store the last id, so ids must keep rising across restarts of the service.
    this.receipts.push({ id: Math.max(Date.now(), (this.receipts.at(-1)?.id ?? 0) + 1), transfer })
  }

  /** A transfer of his that is still on its way. */
  pending(from: Account, transfer_no: string) {
    const transfer =
      this.transfers.find(transfer => transfer.from === from && transfer.transfer_no === transfer_no) ??
      refuse('转账记录不存在')
    return transfer.state === 'pending'
      ? transfer
      : refuse(transfer.state === 'withdrawn' ? '该转账已撤回' : '该转账已到账，无法再操作')
  }

  withdraw(transfer: Transfer) {
    transfer.state = 'withdrawn'
    earn(this.world, transfer.from, transfer.amount, {
      action: '撤回',
      bz: `撤回转给 ${transfer.to.name} 的转账`,
      to: transfer.type,
    })
  }

  reject(to: Account, transfer_no: string) {
    const transfer =
      this.transfers.find(transfer => transfer.to === to && transfer.transfer_no === transfer_no) ??
      refuse('转账记录不存在')
    if (transfer.state !== 'completed') refuse(transfer.state === 'rejected' ? '该转账已拒收' : '该转账尚未到账')
    // Comes before the refund and the new state: if the receiver has spent the money, this
    // refuses, the sender gets nothing and the transfer stays completed.
    pay(this.world, to, transfer.amount, { action: '拒收', bz: `退还给 ${transfer.from.name}`, from: transfer.type })
    earn(this.world, transfer.from, transfer.amount, { action: '退回', bz: `${to.name} 拒收了转账`, to: transfer.type })
    transfer.state = 'rejected'
  }
}

export const ledgerOf = store(world => new Ledger(world))

/** Before every request, so that nobody ever sees a transfer that is overdue. */
export function arriveDue(world: World) {
  // Arrival changes the state, so a later pass skips the transfer and doesn't pay the receiver
  // again.
  const ledger = ledgerOf(world)
  for (const transfer of ledger.transfers)
    if (transfer.state === 'pending' && transfer.arrival <= Date.now()) ledger.arrive(transfer)
}

export const receiptOf = ({ id, transfer: { transfer_no, from, amount, type, arrival } }: Receipt) => ({
  id,
  transfer_no,
  amount: writeYuan(amount),
  balance_type_text: BALANCE_NAMES[type],
  time: writeServiceTime(arrival),
  sender_username: from.name,
  sender_uid: from.uid,
  sender_avatar: from.avatar,
})
