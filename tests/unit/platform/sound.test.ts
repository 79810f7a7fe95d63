import { expect, test, vi } from 'vitest'

test('getting ready for sounds doesn\'t keep the phone\'s audio awake', async () => {
  vi.useFakeTimers()
  let state = 'none'
  vi.stubGlobal('AudioContext', class {
    constructor() { state = 'running' }
    async resume() { state = 'running' }
    async suspend() { state = 'suspended' }
  })
  const { prepareSound } = await import('@/platform/sound')
  document.dispatchEvent(new Event('pointerdown'))
  expect(state).toBe('none')
  prepareSound()
  await vi.advanceTimersByTimeAsync(15_000)
  expect(state).toBe('suspended')
})
