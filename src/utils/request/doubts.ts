import { readList } from '@/api/read'
import { confirm, showToast } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import type { Deed } from './deeds'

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

/** Without targets, a deed concerns everything of its kind. */
const overlap = (one: Deed, other: Deed) =>
  one.name === other.name &&
  (!one.targets.length || !other.targets.length || one.targets.some(target => other.targets.includes(target)))

/** What has succeeded since, perhaps while the question was open. */
const succeeded = new Set<string>()

const forget = (ids: readonly string[]) =>
  storage.set(
    'unanswered_requests',
    stored().filter(({ id }) => !ids.includes(id)),
  )

/** Call it before sending, and what it returns once the outcome is known. */
export function noteDoubt(deed: Deed) {
  const id = `${Date.now()} ${Math.random()}`
  storage.set('unanswered_requests', [...stored(), { ...deed, id, uid: storage.get('user_uid'), since: Date.now() }])
  return (success = false) => {
    if (success) succeeded.add(id)
    forget([id])
  }
}

/** Asks once about everything that got no reply and means the same. Who then tries again has decided. */
export async function mayRepeat(deed: Deed) {
  const doubts = stored().filter(doubt => doubt.uid === storage.get('user_uid') && overlap(doubt, deed))
  if (!doubts.length) return true
  const repeats = await confirm('上一次提交没有收到结果，可能已经生效。请先核对，再次提交可能会重复执行。', {
    title: '可能已经生效',
    confirmText: '仍要提交',
    cancelText: '先去核对',
  })
  const ids = doubts.map(({ id }) => id)
  const done = ids.some(id => succeeded.has(id))
  forget(ids)
  if (repeats && done) showToast({ title: '上一次提交已经成功，本次没有重复提交' })
  return repeats && !done
}
