// @vitest-environment node
import { beforeEach, expect, test, vi } from 'vitest'
import { sendFile } from '@/pages/netdisk/upload/send-file'
import { TransportFailure, type HttpRequest } from '@/platform/http'
import { MB } from '@/utils/text/bytes'
import { createService, type Service } from '../../../service'
import { diskOf, type Disk } from '../../../service/netdisk/store'
import { openUploads } from '../../../service/netdisk/uploads'

let service: Service
let disk: Disk
let token: string
/** Changes a reply on its way back. */
let tamper: (reply: { status: number; body: string }) => typeof reply

vi.mock('@/api/config', () => ({ CONFIG: { API_BASE: 'http://service' } }))
vi.mock('@/platform/storage', () => ({ storage: {} }))
vi.mock('@/platform/http', async original => ({
  ...(await original<object>()),
  async send({ url, method, headers, body, signal }: HttpRequest) {
    if (signal?.aborted) throw new TransportFailure('abort')
    const response = await service.fetch(new Request(url, { method, headers, body }))
    if (response.type === 'error') throw new TransportFailure('unreachable')
    return tamper({ status: response.status, body: await response.text() })
  },
}))

beforeEach(() => {
  service = createService()
  const account = service.world.accounts[1]!
  disk = Object.assign(diskOf(service.world, account), { uploadSpeed: 0 })
  token = service.world.signIn(account)
  tamper = reply => reply
})

const bytesOf = (size: number) => Uint8Array.from({ length: size }, (_, i) => (i * 31) % 251)
const acts = () => service.requests.map(({ act }) => act.replace('netdisk_upload_', '')).join(' ')

function send(
  size: number,
  signal = new AbortController().signal,
  onProgress: Parameters<typeof sendFile>[4] = () => {},
) {
  return sendFile(
    new File([bytesOf(size)], '安装包.zip'),
    { parent_id: 0, description: '', download_code: '' },
    token,
    signal,
    onProgress,
  )
}

test.each([
  [0, 'init finish', []],
  [2 * MB, 'init chunk chunk finish', [50, 99]],
  [MB + 1, 'init chunk chunk finish', [99, 99]],
])('%d bytes arrive whole', async (size, sent, percents) => {
  const told: number[] = []
  expect(await send(size, undefined, ({ percent }) => told.push(percent))).toEqual({ success: true })
  expect([acts(), told]).toEqual([sent, percents])
  expect(Buffer.from(await disk.files[0]!.content!.arrayBuffer()).equals(bytesOf(size))).toBe(true)
})

test('is never faster than the service allows', async () => {
  disk.uploadSpeed = 4096
  const started = performance.now()
  await send(2 * MB)
  expect(performance.now() - started).toBeGreaterThan(495)
})

test.each([
  ['"offset":1048576', '"offset":5', 200, '分片偏移不一致，请重试'],
  ['"chunk_size":1048576', '"chunk_size":"x"', 200, '上传初始化参数异常'],
  [/.*"offset".*/, '<html>', 200, '服务器返回数据异常'],
  [/"msg":"[^"]*"(?=.*"offset")/, '"msg":""', 500, '上传失败'],
])('a reply without %s drops the upload', async (from, to, status, error) => {
  tamper = reply =>
    reply.body.replace(from, to) === reply.body ? reply : { status, body: reply.body.replace(from, to) }
  expect(await send(2 * MB)).toEqual({ error, unsure: false })
  await vi.waitFor(() => expect(openUploads(service.world).size).toBe(0))
  expect(acts().match(/cancel/g)).toHaveLength(1)
})

test('an upload that is stopped before the service has opened it is dropped all the same', async () => {
  const task = new AbortController()
  const sending = send(MB, task.signal)
  task.abort()
  await sending
  await vi.waitFor(() => expect(acts()).toBe('init cancel'))
})
