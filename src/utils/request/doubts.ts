import { readList } from '@/api/read'
import { confirm, showToast } from '@/platform/dialogs'
import { emit } from '@/platform/events'
import { topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { overlap, type Deed } from './deeds'

interface Doubt extends Deed {
  id: string
  uid: unknown
  since: number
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
    /** A request has succeeded whose page had been closed: what was loaded since may be older. */
    'late-success': void
  }
}

/** What has succeeded since, unseen or while the question was open. */
const succeeded = new Set<string>()
/** A page that was reopened meanwhile may still show the old state: a hasty second tap comes this soon. */
const UNSEEN_MS = 60_000

const store = (change: (doubt: Doubt) => Doubt[]) => storage.set('unanswered_requests', stored().flatMap(change))

/** Call it before sending, and what it returns once the outcome is known. */
export function noteDoubt(deed: Deed) {
  const id = `${Date.now()} ${Math.random()}`
  const page = topPage()
  storage.set('unanswered_requests', [...stored(), { ...deed, id, uid: storage.get('user_uid'), since: Date.now() }])
  return (success = false) => {
    if (success) succeeded.add(id)
    const unseen = success && page?.gone
    if (unseen) emit('late-success')
    store(doubt => {
      if (doubt.id !== id) return [doubt]
      return unseen ? [{ ...doubt, since: Date.now() - KEPT_MS + UNSEEN_MS }] : []
    })
  }
}

/** Asks once about everything that got no reply and means the same. Who then tries again has decided. */
export async function mayRepeat(deed: Deed) {
  const doubts = stored().filter(doubt => doubt.uid === storage.get('user_uid') && overlap(doubt, deed))
  if (!doubts.length) return true
  const hasSucceeded = () => doubts.some(({ id }) => succeeded.has(id))
  const repeats =
    hasSucceeded() ||
    (await confirm('上一次提交没有收到结果，可能已经生效。请先核对，再次提交可能会重复执行。', {
      title: '可能已经生效',
      confirmText: '仍要提交',
      cancelText: '先去核对',
    }))
  store(doubt => (doubts.some(({ id }) => id === doubt.id) ? [] : [doubt]))
  if (!repeats || !hasSucceeded()) return repeats
  showToast({ title: '上一次提交已经成功，本次没有重复提交' })
  return false
}
