import { readList } from '@/api/read'
import { confirm, showToast } from '@/platform/dialogs'
import { emit } from '@/platform/events'
import { topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { overlap, type Deed, type SentDeed } from './deeds'

interface Doubt extends Deed {
  id: string
  uid: string
  since: number
  /** Who has repeated it for single targets is asked only before it is repeated for everything. */
  wholeOnly?: boolean
}

declare module '@/platform/storage' {
  interface StoredValues {
    /** Requests that may have succeeded unseen. Stored before they are sent: people restart an app that hangs. */
    unanswered_requests: Doubt[]
  }
}

/** After a day the user has long seen what became of it. */
const KEPT_MS = 24 * 60 * 60 * 1000

const readDoubt = (value: unknown) => {
  const doubt = value as Doubt
  return Array.isArray(doubt.targets) && Date.now() - doubt.since < KEPT_MS ? doubt : undefined
}
const stored = () => readList(storage.get('unanswered_requests'), readDoubt)

declare module '@/platform/events' {
  interface AppEvents {
    /** The service may have newer figures: a request has succeeded late, or somebody wants to see whether it has. */
    'figures-outdated': void
  }
}

/**
 * What has succeeded after its page was closed, or after a question about it. A hasty second tap may come before the
 * user has seen that.
 */
const late: (SentDeed & Doubt & { done: number })[] = []
const LATE_MS = 60_000
const asked = new Set<string>()

/** The service sends it as a number or as a text. */
const ownUid = () => String(storage.get('user_uid'))

/** Call it before sending, and what it returns once the outcome is known. */
export function noteDoubt({ fields, ...deed }: SentDeed) {
  const doubt = { ...deed, id: `${Date.now()} ${Math.random()}`, uid: ownUid(), since: Date.now() }
  const page = topPage()
  storage.set('unanswered_requests', [...stored(), doubt])
  return (success = false) => {
    storage.set(
      'unanswered_requests',
      stored().filter(({ id }) => id !== doubt.id),
    )
    if (!success || !(page?.gone || asked.has(doubt.id))) return
    late.push({ ...doubt, fields, done: Date.now() })
    emit('figures-outdated')
  }
}

/** Asks about everything that got no reply and means the same, each time until the user decides to repeat it. */
export async function mayRepeat(deed: SentDeed) {
  const isWhole = !deed.targets.length
  const means = (doubt: Doubt) => doubt.uid === ownUid() && overlap(doubt, deed) && (isWhole || !doubt.wholeOnly)
  const doubts = stored().filter(means)
  for (const { id } of doubts) asked.add(id)
  if (doubts.length) {
    const repeats = await confirm('上一次提交没有收到结果，可能已经生效。请先核对，再次提交可能会重复执行。', {
      title: '可能已经生效',
      confirmText: '仍要提交',
      cancelText: '先去核对',
    })
    if (!repeats) return false
    // Who repeats it for some of its targets has decided for these alone.
    const decide = (doubt: Doubt) => {
      if (!means(doubt)) return doubt
      if (isWhole) return []
      if (!doubt.targets.length) return { ...doubt, wholeOnly: true }
      const targets = doubt.targets.filter(target => !deed.targets.includes(target))
      return targets.length ? { ...doubt, targets } : []
    }
    storage.set('unanswered_requests', stored().flatMap(decide))
  }

  // Only the very same is a slip of the finger; another amount is meant.
  const slip = late.findIndex(
    doubt => means(doubt) && doubt.fields === deed.fields && Date.now() - doubt.done < LATE_MS,
  )
  if (slip < 0) return true
  late.splice(slip, 1)
  showToast({ title: '上一次提交已经成功，本次没有重复提交' })
  return false
}
