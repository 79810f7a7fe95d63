import { beforeEach, expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'

const playSound = vi.hoisted(() => vi.fn())
vi.mock('@/platform/sound', () => ({ playSound }))

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetModules()
  playSound.mockClear()
  localStorage.clear()
})

/** Counts that come so many milliseconds apart, and those at which it rings. */
async function ringsAt(counts: (number | { silent: number })[], gap = 2000) {
  const { updateDiscoverUnreadCount } = await import('@/utils/sound/message-sound')
  return counts.filter(count => {
    const before = playSound.mock.calls.length
    if (typeof count === 'number') updateDiscoverUnreadCount(count)
    else updateDiscoverUnreadCount(count.silent, { silent: true })
    vi.advanceTimersByTime(gap)
    return playSound.mock.calls.length > before
  })
}

test.each([
  ['only a rise rings', [0, 2, 2, 5, 3, 4], [2, 5, 4]],
  ["what was unread at the start doesn't", [7, 7], []],
  ['a silent update never rings, and is what later ones are compared with', [0, { silent: 5 }, 5, 6], [6]],
  ['the very first one may be silent', [{ silent: 3 }, 4], [4]],
])('%s', async (_, counts, rings) => expect(await ringsAt(counts)).toEqual(rings))

test('a burst rings once', async () => expect(await ringsAt([0, 1, 2, 3], 500)).toEqual([1]))

test('nothing rings while notices are off', async () => {
  storage.set('setting_notification', 'false')
  expect(await ringsAt([0, 1])).toEqual([])
})
