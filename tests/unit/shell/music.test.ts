import { beforeEach, expect, test, vi } from 'vitest'
import type { MusicConfig } from '@/api/system/app-config'

/** What each address does when it's to play; everything else plays. */
let behaviour: Record<string, 'broken' | 'lost' | 'refused'>
/** Every start, in order. */
let started: string[]
const saved = new Map<string, Blob>()

/** As much of a browser's player as the music uses. */
class FakeAudio {
  static last: FakeAudio
  src = ''
  volume = 1
  paused = true
  ended = false
  error: { code: number; MEDIA_ERR_NETWORK: 2 } | null = null
  onplaying = () => {}
  onpause = () => {}
  onended = () => {}
  onerror = () => {}

  constructor() {
    FakeAudio.last = this
  }

  async play() {
    const { src } = this
    if (behaviour[src] === 'refused') throw new DOMException('', 'NotAllowedError')
    this.paused = this.ended = false
    this.error = null
    started.push(src)
    await undefined
    if (src !== this.src) throw new DOMException('', 'AbortError')
    if (!behaviour[src]) return this.onplaying()
    this.error = { code: behaviour[src] === 'lost' ? 2 : 4, MEDIA_ERR_NETWORK: 2 }
    this.onerror()
    throw new DOMException('', 'NotSupportedError')
  }

  pause() {
    if (!this.paused) queueMicrotask(() => this.onpause())
    this.paused = true
  }

  finish() {
    this.paused = this.ended = true
    this.onpause()
    this.onended()
  }

  load() {}
  removeAttribute() {
    this.src = ''
  }
}

vi.mock('@/platform/files', () => ({
  canSaveFiles: true,
  download: async (url: string) => ({ status: 200, body: new Blob([url]) }),
  saveFile: async (name: string, content: Blob) => void saved.set(name, content),
  savedFileUrl: async (name: string) => (saved.has(name) ? `blob:${name}` : undefined),
  removeSavedFile: async (name: string) => void saved.delete(name),
}))

const list = (...urls: string[]): MusicConfig => ({
  enabled: true,
  volume: 30,
  items: urls.map(url => ({ name: url, url })),
})
const stored = (key: string) => JSON.parse(localStorage.getItem(key) ?? 'null')
const settle = () => vi.advanceTimersByTimeAsync(0)
const later = () => vi.advanceTimersByTimeAsync(1000)

let music: typeof import('@/utils/sound/music')

beforeEach(async () => {
  vi.restoreAllMocks()
  vi.useFakeTimers()
  vi.stubGlobal('Audio', FakeAudio)
  vi.spyOn(console, 'log').mockImplementation(() => {})
  localStorage.clear()
  saved.clear()
  behaviour = {}
  started = []
  vi.resetModules()
  music = await import('@/utils/sound/music')
})

/** Starts as the app would; only what is started from here on counts. */
async function play(config: MusicConfig, index?: number) {
  music.initMusic(config)
  await settle()
  if (index !== undefined) await music.playMusic(index)
  await settle()
  started = []
}

test.each<[string, Partial<MusicConfig>, number, 'nextMusic' | 'prevMusic' | 'end', number, number]>([
  ['the next one', {}, 0, 'nextMusic', 0, 1],
  ['from the last to the first', {}, 2, 'end', 0, 0],
  ['from the first back to the last', {}, 0, 'prevMusic', 0, 2],
  ['at random', { mode: 'random' }, 0, 'end', 0.9, 2],
  ['at random, but not the same again', { mode: 'random' }, 2, 'nextMusic', 0.9, 0],
  ['one over and over', { mode: 'single' }, 1, 'end', 0, 1],
  ['on from the repeated one when asked', { mode: 'single' }, 1, 'nextMusic', 0, 2],
  ['back in order even at random', { mode: 'random' }, 2, 'prevMusic', 0.9, 1],
])('moves %s', async (_, settings, from, move, dice, to) => {
  await play({ ...list('a', 'b', 'c'), ...settings }, from)
  vi.spyOn(Math, 'random').mockReturnValue(dice)
  if (move === 'end') FakeAudio.last.finish()
  else music[move]()
  await settle()
  expect(music.musicIndex.value).toBe(to)
  expect(stored('music_index')).toBe(to)
  expect(started).toHaveLength(1)
  expect(music.musicPlaying.value).toBe(true)
})

test('a configuration that brings nothing new leaves the playback alone; a new volume starts the remembered track', async () => {
  await play(list('a', 'b'), 1)
  music.initMusic(list('a', 'b'))
  await settle()
  expect(started).toEqual([])
  music.initMusic({ ...list('a', 'b'), volume: 250 })
  await settle()
  expect(started).toHaveLength(1)
  expect(music.musicIndex.value).toBe(1)
  expect(FakeAudio.last.volume).toBe(1)
})

test.each<[string, MusicConfig | undefined]>([
  ['nothing', undefined],
  ['music that is off', { ...list('a'), enabled: '0' }],
  ['no track that can be played', { enabled: true, items: [{ name: 'a', url: 'a', enabled: false }, { name: 'b' }] }],
])('falls silent with %s', async (_, config) => {
  await play(list('a'))
  music.initMusic(config)
  await later()
  expect(music.musicPlaying.value).toBe(false)
  expect(music.musicConfig.value).toEqual(config ?? null)
  expect(FakeAudio.last.src).toBe('')
  expect(started).toEqual([])
})

test('plays the local copy of a track that was heard before, and streams when the copy is gone or broken', async () => {
  await play(list('a.mp3?k=1'))
  const copy = stored('music_file_cache')['a.mp3?k=1']
  expect(copy).toMatch(/\.mp3$/)
  FakeAudio.last.finish()
  await settle()
  expect(started).toEqual([`blob:${copy}`])

  behaviour[`blob:${copy}`] = 'broken'
  FakeAudio.last.finish()
  await settle()
  expect(started.slice(1)).toEqual([`blob:${copy}`, 'a.mp3?k=1'])
  expect(saved.has(copy)).toBe(false)
  expect(stored('music_failed_urls')).toBeNull()

  saved.clear()
  FakeAudio.last.finish()
  await settle()
  expect(started.at(-1)).toBe('a.mp3?k=1')
})

test('a changed list forgets copies, failures and the place; the next start keeps the new ones', async () => {
  behaviour.b = 'broken'
  await play(list('a', 'b', 'c'), 1)
  await later()
  expect(stored('music_failed_urls')).toEqual(['b'])
  expect(music.getPlayableItems().map(({ url }) => url)).toEqual(['a', 'c'])

  behaviour = {}
  music.initMusic(list('b', 'c'))
  await settle()
  expect(started.at(-1)).toBe('b')
  expect(stored('music_failed_urls')).toBeNull()
  expect(Object.keys(stored('music_file_cache'))).toEqual(['b'])

  music.initMusic(list('b', 'c'))
  expect(Object.keys(stored('music_file_cache'))).toEqual(['b'])
})

test.each(['broken', 'lost'] as const)(
  'tries each track once when all are %s, and then rests until somebody asks',
  async fault => {
    behaviour = { a: fault, b: fault, c: fault }
    music.initMusic(list('a', 'b', 'c'))
    for (let second = 0; second < 10; second++) await later()
    expect([...started].sort()).toEqual(['a', 'b', 'c'])
    expect(music.musicPlaying.value).toBe(false)

    // It was the server.
    behaviour = {}
    music.resumeMusic()
    await settle()
    expect(music.musicPlaying.value).toBe(true)
  },
)

test("nothing goes on behind the user's back: a pause or another choice ends what was to follow a failure", async () => {
  behaviour.a = 'broken'
  music.initMusic(list('a', 'b', 'c'))
  await settle()
  music.pauseMusic()
  await later()
  expect(started).toEqual(['a'])
  await music.playMusic(1)
  await later()
  expect(started).toEqual(['a', 'c'])
})

test('sound that the browser refuses starts at the next tap and is no failure', async () => {
  behaviour.a = 'refused'
  music.initMusic(list('a', 'b'))
  await later()
  expect(music.musicPlaying.value).toBe(false)
  expect(stored('music_failed_urls')).toBeNull()

  delete behaviour.a
  document.body.click()
  await settle()
  expect(started).toEqual(['a'])
  expect(music.musicPlaying.value).toBe(true)

  music.pauseMusic()
  document.body.click()
  await settle()
  expect(music.musicPlaying.value).toBe(false)
})

test("the tap that switches refused music off doesn't start it", async () => {
  behaviour.a = 'refused'
  music.initMusic(list('a'))
  await settle()
  delete behaviour.a
  document.body.addEventListener('click', () => music.setMusicEnabled(false), { once: true })
  document.body.click()
  await settle()
  expect(started).toEqual([])
})

test('music that the user switched off stays off until he switches it on', async () => {
  await play(list('a', 'b'), 1)
  music.setMusicEnabled(false)
  for (const command of [
    () => music.nextMusic(),
    () => music.resumeMusic(),
    () => music.playMusic(0),
    () => music.initMusic(list('a', 'b')),
  ]) {
    await command()
    await settle()
    expect(music.musicPlaying.value).toBe(false)
  }
  expect(started).toEqual([])
  music.setMusicEnabled(true)
  await settle()
  expect(music.isMusicOn()).toBe(true)
  expect(music.musicIndex.value).toBe(1)
  expect(music.musicPlaying.value).toBe(true)
})

test('a changed mode does not make the track start over with the next configuration', async () => {
  await play(list('a', 'b'))
  Object.assign(music.musicConfig.value ?? {}, { mode: 'single' })
  music.initMusic(list('a', 'b'))
  await settle()
  expect(started).toEqual([])
  expect(music.musicPlaying.value).toBe(true)
})
