import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { downloadToFile, downloadUnlessStalled } from '@/platform/downloads'
import { download } from '@/platform/files'

const phone = vi.hoisted(() => ({
  downloadFile: vi.fn(),
  rmdir: vi.fn(),
  listeners: new Set<(status: object) => void>(),
}))

vi.mock('@/platform/device', () => ({ isNative: true }))
vi.mock('@/platform/files', async original => ({ ...(await original<object>()), download: vi.fn() }))
vi.mock('@capacitor/core', () => ({
  registerPlugin: () => ({
    downloadFile: phone.downloadFile,
    addListener: async (_: string, listener: () => void) => (
      phone.listeners.add(listener),
      { remove: () => phone.listeners.delete(listener) }
    ),
  }),
}))
vi.mock('@capacitor/filesystem', () => ({
  Directory: {},
  Filesystem: { mkdir: vi.fn(), rmdir: phone.rmdir, getUri: async ({ path }: { path: string }) => ({ uri: path }) },
}))

beforeEach(() => vi.resetAllMocks())

const ADDRESS = 'https://files.test/a'
const start = (signal = new AbortController().signal, onProgress = vi.fn()) =>
  downloadToFile(ADDRESS, '../a.apk', onProgress, signal)

test('goes into a file of its own folder, and tells its own progress only', async () => {
  const onProgress = vi.fn()
  phone.downloadFile.mockImplementation(async () => {
    for (const url of [ADDRESS, 'https://files.test/other'])
      phone.listeners.forEach(tell => tell({ url, bytes: 5, contentLength: 10 }))
  })
  expect(await start(undefined, onProgress)).toEqual({
    status: 200,
    path: expect.stringMatching(/^downloads\/[\w-]+\/_a\.apk$/),
  })
  expect(onProgress.mock.calls).toEqual([[{ loaded: 5, total: 10 }]])
  expect(phone.listeners.size).toBe(0)
})

test('tells a refusal from no answer, and leaves nothing of either or of a cancelled one', async () => {
  phone.downloadFile.mockRejectedValueOnce({ data: { httpStatus: 404 } }).mockRejectedValueOnce(new Error('no network'))
  expect(await start()).toEqual({ status: 404 })
  await expect(start()).rejects.toThrow('no network')
  const task = new AbortController()
  phone.downloadFile.mockImplementation(async () => task.abort())
  await expect(start(task.signal)).rejects.toThrow(/abort/i)
  expect(phone.rmdir).toHaveBeenCalledTimes(3)
})

test('a download into memory may take any time, but is aborted after a minute without progress', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  vi.mocked(download).mockReturnValue(new Promise(() => {}))
  void downloadUnlessStalled(ADDRESS)
  const [, onProgress, signal] = vi.mocked(download).mock.lastCall ?? []
  for (const loaded of [1, 2, 3]) {
    vi.advanceTimersByTime(59_000)
    onProgress?.({ loaded, total: 4 })
  }
  expect(signal?.aborted).toBe(false)
  vi.advanceTimersByTime(60_000)
  expect(signal?.aborted).toBe(true)
})
