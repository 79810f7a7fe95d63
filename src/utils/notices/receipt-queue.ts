import { watch } from 'vue'
import { on } from '@/platform/events'
import { vibrate } from '@/platform/haptics'
import { storage } from '@/platform/storage'
import { isTyping } from '@/platform/typing'
import { isForeground } from '@/platform/visibility'
import { notificationsAllowed } from './notifications'
import { isLogin } from '@/utils/account/session'
import { noticesHeld } from './held'

export interface ReceiptShowEvent<Item> {
  item: Item
  /** How many wait behind it. */
  pendingCount: number
}

export interface ReceiptClosedEvent<Item, Action> {
  action: Action
  item: Item
}

interface Outlet<Item> {
  idOf: (item: Item) => string
  /** An account's stored receipts that are not closed yet, in order. */
  load: (uid: number) => Item[]
  /** False when storage refused them. */
  save: (uid: number, items: Item[]) => boolean
  show: (event: ReceiptShowEvent<Item>) => void
  hide: () => void
}

/** The pause between closing one receipt and showing the next. */
const PAUSE_MS = 530

const signedInUid = () => (isLogin() ? Number(storage.get('user_uid')) || 0 : 0)

/** Shows receipts one at a time. The queue is stored per account on every change, so closing the app loses none. */
export class ReceiptQueue<Item> {
  /** The account that the queue belongs to; 0 when signed out. */
  uid = 0
  private shown: Item | undefined
  private waiting: Item[] = []
  private nextTry: ReturnType<typeof setTimeout> | undefined
  /** Ids seen so far, closed ones included, so that a resent receipt isn't shown twice. */
  private readonly known = new Set<string>()

  constructor(private readonly outlet: Outlet<Item>) {
    on('account-changed', () => this.follow())
    watch(noticesHeld, held => (held ? this.withdraw() : this.showLater()))
  }

  /** Switches to the queue of the account that is signed in now. */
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

  /** True when the new receipts were stored. */
  add(items: Item[]): boolean {
    this.append(items)
    this.tell()
    return this.save()
  }

  showNext() {
    this.follow()
    if (this.shown || !notificationsAllowed() || !isForeground() || noticesHeld.value) return
    if (this.waiting.length && isTyping()) return this.showLater()
    this.shown = this.waiting.shift()
    if (!this.shown) return
    vibrate('light')
    this.tell()
  }

  /** Hides the shown receipt and puts it back in the queue. */
  withdraw() {
    if (this.shown) this.waiting.unshift(this.shown)
    this.shown = undefined
    this.outlet.hide()
  }

  /** Removes a receipt for good. */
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
