import { expect, test, vi } from 'vitest'
import { send } from '@/platform/http'

/** A phone hands what is posted on to the system: it knows no time-out, and nothing may ever come back. */
class SilentRequest {
  onloadend = () => {}
  open() {}
  setRequestHeader() {}
  send() {}
  abort() {
    this.onloadend()
  }
}

test.each([
  ['timeout', undefined],
  ['abort', 400],
])('a request that nobody answers ends by itself: %s', async (kind, abortAfter) => {
  vi.useFakeTimers()
  vi.stubGlobal('XMLHttpRequest', SilentRequest)
  const user = new AbortController()
  if (abortAfter) setTimeout(() => user.abort(), abortAfter)
  const ended = expect(send({ url: '/', method: 'POST', timeout: 1000, signal: user.signal })).rejects.toMatchObject({
    kind,
  })
  await vi.advanceTimersByTimeAsync(1000)
  await ended
  expect(vi.getTimerCount()).toBe(0)
})
