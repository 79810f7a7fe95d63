/*
 * Plays and prepares sounds against fake audio classes that record how they are used. Each test
 * loads the sound module anew, after the globals have been replaced, so that no state of the
 * module carries over from an earlier test.
 */
import { beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => {
  vi.resetModules()
  vi.useFakeTimers()
})

test.each([
  [200, 'mixed'],
  [0, 'mixed'],
  [404, 'plain'],
])('a sound that comes with status %i is played the %s way', async (status, way) => {
  const played: string[] = []
  class Node {
    connect = () => this
    start = () => played.push('mixed')
  }
  vi.stubGlobal('AudioBufferSourceNode', Node)
  vi.stubGlobal('GainNode', Node)
  vi.stubGlobal(
    'Audio',
    class {
      play = async () => played.push('plain')
    },
  )
  vi.stubGlobal(
    'AudioContext',
    class {
      async resume() {}
      async suspend() {}
      decodeAudioData = async () => ({})
    },
  )
  // ok is false for status 0, so that case is mixed only if the status itself is looked at.
  vi.stubGlobal('fetch', async () => ({ status, ok: status === 200, arrayBuffer: async () => new ArrayBuffer(8) }))
  await (await import('@/platform/sound')).playSound('/static/tap.wav')
  expect(played).toEqual([way])
})

test("getting ready for sounds doesn't keep the phone's audio awake", async () => {
  let state = 'none'
  vi.stubGlobal(
    'AudioContext',
    class {
      /**
       * A new context counts as running, so 'suspended' at the end needs a call of suspend after
       * this, and 'none' means that no context was made.
       */
      constructor() {
        state = 'running'
      }
      async resume() {
        state = 'running'
      }
      async suspend() {
        state = 'suspended'
      }
    },
  )
  const { prepareSound } = await import('@/platform/sound')
  document.dispatchEvent(new Event('pointerdown'))
  expect(state).toBe('none')
  prepareSound()
  await vi.advanceTimersByTimeAsync(15_000)
  expect(state).toBe('suspended')
})
