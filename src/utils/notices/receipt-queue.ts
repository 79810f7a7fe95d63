import { on } from '@/platform/events'
import { vibrate } from '@/platform/haptics'
import { storage } from '@/platform/storage'
import { isTyping } from '@/platform/typing'
import { isForeground } from '@/platform/visibility'
import { notificationsAllowed } from './notifications'
import { isLogin } from '@/utils/account/session'
import { isOpening } from './news'

export interface ReceiptShowEvent<Item> {
  item: Item
  /** How many wait behind it. */
  pendingCount: number
}

export interface ReceiptClosedEvent<Item, Action> { action: Action, item: Item }

interface Outlet<Item> {
  idOf: (item: Item) => string
  /** What an account has not closed yet, in order. */
  load: (uid: number) => Item[]
  /** Tells whether it was really kept. */
  save: (uid: number, items: Item[]) => boolean
  show: (event: ReceiptShowEvent<Item>) => void
  hide: () => void
}

/** From the closing of one receipt to the next. */
const PAUSE_MS = 530

const signedInUid = () => isLogin() ? Number(storage.get('user_uid')) || 0 : 0

/** Shows receipts one at a time. What waits is stored at once, each account's apart, so that closing the app loses none. */
export class ReceiptQueue<Item> {
  /** Whose receipts these are; 0 is nobody. */
  uid = 0
  private shown: Item | undefined
  private waiting: Item[] = []
  private nextTry: ReturnType<typeof setTimeout> | undefined
  /** Those that were closed are among them: a receipt that comes again is no new one. */
  private readonly known = new Set<string>()

  constructor(private readonly outlet: Outlet<Item>) {
    on('account-changed', () => this.follow())
  }

  /** Turns to the receipts of whoever is signed in now. */
  follow() {
    const uid = signedInUid()
    if (uid === this.uid) return
    this.leave()
    this.uid = uid
    if (uid) this.append(this.outlet.load(uid))
  }

  leave() {
    this.uid = 0
    this.shown = undefined
    this.waiting = []
    this.known.clear()
    this.outlet.hide()
  }

  /** Tells whether the new ones are safe in storage. */
  add(items: Item[]): boolean {
    this.append(items)
    this.tell()
    return this.save()
  }

  showNext() {
    this.follow()
    if (this.shown || !notificationsAllowed() || !isForeground() || isOpening()) return
    if (this.waiting.length && isTyping()) return this.showLater()
    this.shown = this.waiting.shift()
    if (!this.shown) return
    vibrate('light')
    this.tell()
  }

  /** Hides the shown one until notices are wanted again. */
  withdraw() {
    if (this.shown) this.waiting.unshift(this.shown)
    this.shown = undefined
    this.outlet.hide()
  }

  /** The user has dealt with a receipt: it never comes back. */
  close(item: Item) {
    const { idOf } = this.outlet
    if (this.shown && idOf(this.shown) === idOf(item)) this.shown = undefined
    this.waiting = this.waiting.filter(other => idOf(other) !== idOf(item))
    this.save()
    this.showLater()
  }

  private showLater() {
    clearTimeout(this.nextTry)
    this.nextTry = setTimeout(() => this.showNext(), PAUSE_MS)
  }

  private append(items: Item[]) {
    for (const item of items) {
      const id = this.outlet.idOf(item)
      if (!id || this.known.has(id)) continue
      this.known.add(id)
      this.waiting.push(item)
    }
  }

  private save() {
    return this.uid > 0 && this.outlet.save(this.uid, this.shown ? [this.shown, ...this.waiting] : this.waiting)
  }

  private tell() {
    if (this.shown) this.outlet.show({ item: this.shown, pendingCount: this.waiting.length })
  }
}
