/*
 * Saves, finds, lists and removes files against a fake phone file system, then checks how long the
 * page keeps a file input. Saved bytes reach the fake as base64 and land in one shared map, which
 * the tests also read directly. Nothing empties that map between tests, so a test that looks at
 * its first key clears it beforehand.
 */
import { expect, test, vi } from 'vitest'
import { pickFiles, removeSavedFile, savedFiles, savedFileUrl, saveFile } from '@/platform/files'

/** A phone's file system, path by path. */
const disk = vi.hoisted(() => new Map<string, Buffer>())

vi.mock('@/platform/device', () => ({ isNative: true }))
vi.mock('@capacitor/core', () => ({ Capacitor: { convertFileSrc: (uri: string) => `app://${uri}` } }))
vi.mock('@capacitor/filesystem', () => {
  const find = (path: string) => disk.get(path) ?? Promise.reject(new Error('File does not exist'))
  return {
    Directory: {},
    Encoding: {},
    Filesystem: {
      writeFile: async ({ path, data }: { path: string; data: string }) =>
        void disk.set(path, Buffer.from(data, 'base64')),
      // Appending to a path that was never written rejects, so a save has to begin with writeFile.
      appendFile: async ({ path, data }: { path: string; data: string }) =>
        void disk.set(path, Buffer.concat([await find(path), Buffer.from(data, 'base64')])),
      stat: async ({ path }: { path: string }) => (await find(path), { uri: path }),
      deleteFile: async ({ path }: { path: string }) => (await find(path), disk.delete(path)),
      readdir: async ({ path }: { path: string }) => ({
        files: [...disk]
          .filter(([name]) => name.startsWith(`${path}/`))
          .map(([name, { length }]) => ({ name: name.slice(path.length + 1), size: length })),
      }),
    },
  }
})

test('keeps a large file whole, finds it by its name, and forgets it', async () => {
  // The values repeat only after 251 bytes, a prime, so a lost or swapped piece shows in the
  // comparison unless its size is a multiple of 251.
  const bytes = Uint8Array.from({ length: 2_000_001 }, (_, i) => (i * 31) % 251)
  await saveFile('长歌.mp3', new Blob([bytes]))
  expect(disk.get('saved/长歌.mp3')?.equals(bytes)).toBe(true)
  expect(await savedFileUrl('长歌.mp3')).toBe('app://saved/长歌.mp3')
  expect(await savedFiles()).toEqual([{ name: '长歌.mp3', size: bytes.length }])
  await removeSavedFile('长歌.mp3')
  // The fake rejects the deletion of a file that is gone; removing twice must still resolve.
  await removeSavedFile('长歌.mp3')
  expect(await savedFileUrl('长歌.mp3')).toBeUndefined()
  expect(await savedFiles()).toEqual([])
})

test.each(['../../prefs/key.xml', '..', 'a/b\\c:d?.txt', `${'很'.repeat(300)}.txt`, ''])(
  'keeps "%s" in its own folder',
  async name => {
    disk.clear()
    await saveFile(name, new Blob(['x']))
    const [path = ''] = disk.keys()
    expect(path).toMatch(/^saved\/[^/\\:?.][^/\\:?]*$/)
    // Counted in bytes, not characters: 很 takes three in UTF-8, so 300 of them make 900 and the
    // name has to be cut.
    expect(Buffer.byteLength(path)).toBeLessThan(255)
    expect(await savedFileUrl(name)).toBe(`app://${path}`)
  },
)

test('a file input stays in the page, where no engine collects it, until it has answered or the next one opens', async () => {
  // Left without an answer, so the first round below finds its input replaced by the next one.
  void pickFiles()
  for (const answer of ['cancel', 'change']) {
    const picked = pickFiles()
    const [input, ...others] = document.querySelectorAll('input')
    expect([input?.hidden, others.length]).toEqual([true, 0])
    input?.dispatchEvent(new Event(answer))
    expect(await picked).toEqual([])
    expect(document.querySelector('input')).toBeNull()
  }
})
