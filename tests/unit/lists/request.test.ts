import { beforeEach, expect, test, vi } from 'vitest'
import { callApi, callApiOrNull, setForcedLogoutHook, upload, wentUnanswered } from '@/api/request'
import { storage } from '@/platform/storage'

const send = vi.hoisted(() => vi.fn())
vi.mock('@/platform/http', () => ({ send }))

const report = { action: 'heartbeat', content: '', duration: 0 } as const
const ended = vi.fn()
setForcedLogoutHook(ended)

beforeEach(() => {
  ended.mockClear()
  storage.set('user_token', 'mine')
})

test.each([
  ['a code that says so, even as text', '{"code":"-401","msg":"在别处登录"}', {}, ['在别处登录']],
  ['the mark of a forced end, even on a success', '{"code":0,"force_logout":"1"}', {}, ['']],
  ['any other refusal', '{"code":1,"msg":"失败"}', {}, undefined],
  ['an error page', '<h1>502</h1>', {}, undefined],
  ['an answer to a silent question', '{"code":-401}', { silent: true }, undefined],
  ['an answer about another sign-in', '{"code":-401}', { token: 'another' }, undefined],
  ['an answer to a question without one', '{"code":-401}', { token: false as const }, undefined],
])('whether the sign-in ends: %s', async (_, body, options, message) => {
  send.mockResolvedValue({ status: 200, body })
  await callApi('stats_report', report, options)
  expect(ended.mock.calls[0]).toEqual(message)
})

test('an answer that comes after another account signed in does not end its sign-in', async () => {
  send.mockImplementation(async () => {
    storage.set('user_token', 'newer')
    return { status: 200, body: '{"code":-401}' }
  })
  await callApi('stats_report', report)
  expect(ended).not.toHaveBeenCalled()
})

test('no answer is no news for what goes on in the background', async () => {
  send.mockRejectedValue(new Error('request timeout'))
  expect(await callApiOrNull('stats_report', report)).toBeNull()
  await expect(callApi('stats_report', report)).rejects.toThrow('timeout')
})

test('a gateway that complains in JSON is no answer of the service', async () => {
  send.mockResolvedValue({ status: 504, body: '{"code":504,"msg":"Gateway Timeout"}' })
  expect(await wentUnanswered(callApi('stats_report', report))).toBe(true)
})

test("a file's name travels in plain letters: on a phone others would break the request", async () => {
  send.mockResolvedValue({ status: 200, body: '{"code":0}' })
  const append = vi.spyOn(FormData.prototype, 'append')
  await upload('stats_report', new Blob(['x']), report, { name: '上海 "1".png' })
  expect(append).toHaveBeenLastCalledWith('file', expect.any(Blob), expect.stringMatching(/^[\w.-]+\.png$/))
})

test('the token that a sign-out leaves behind goes nowhere', async () => {
  send.mockResolvedValue({ status: 200, body: '{"code":0}' })
  storage.set('manual_logout', '1')
  await callApi('stats_report', report)
  storage.remove('manual_logout')
  expect(send.mock.lastCall?.[0].body).not.toContain('mine')
})
