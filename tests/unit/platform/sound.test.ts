import { expect, test, vi } from 'vitest'

test('a touch without a sound doesn\'t keep the phone\'s audio awake', async () => {
  vi.useFakeTimers()
  let state = 'none'
  vi.stubGlobal('AudioContext', class {
    constructor() { state = 'running' }
    async resume() { state = 'running' }
    async suspend() { state = 'suspended' }
  })
  await import('@/platform/sound')
  document.dispatchEvent(new Event('pointerdown'))
  expect(state).toBe('running')
  await vi.advanceTimersByTimeAsync(15_000)
  expect(state).toBe('suspended')
})
