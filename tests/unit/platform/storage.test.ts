/*
 * Checks that storage works on from memory when localStorage refuses or is absent, and that it
 * goes back to the real one afterwards. The tests replace the global, and afterEach restores it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'

afterEach(() => vi.unstubAllGlobals())

const refuse = () => {
  throw new DOMException('', 'QuotaExceededError')
}

test.each([
  ['full', { getItem: () => '"before"', setItem: refuse, removeItem: () => {}, clear: () => {} }],
  ['switched off', undefined],
])('the app works on with a storage that is %s', (_, localStorage) => {
  vi.stubGlobal('localStorage', localStorage)
  expect(storage.set('user_token', 'now')).toBe(false)
  expect(storage.get('user_token')).toBe('now')
  expect(storage.keys()).toContain('user_token')
  storage.remove('user_token')
  // The full storage still answers 'before' here, so the test can only rule out 'now'.
  expect(storage.get('user_token')).not.toBe('now')
})

test('what is stored at last takes the place of what was only remembered', () => {
  vi.stubGlobal('localStorage', { setItem: refuse })
  storage.set('user_token', 'first')
  vi.unstubAllGlobals()
  expect(storage.set('user_token', 'second')).toBe(true)
  expect(storage.get('user_token')).toBe('second')
})
