/*
 * Plays the configured tracks one at a time through a single `StreamPlayer` and saves each
 * streamed track for later plays. `initMusic` takes the configuration, clears stored state if the
 * list has changed, and hands over to `playMusic`, which loads a saved copy or the remote URL.
 * From there the player's events take over: a started track is downloaded in the background, an
 * ended one leads to the next, and a failing one falls back from copy to URL, then to another
 * track. `current` is shared by all of this, and replacing it makes a `playMusic` call that is
 * still waiting give up.
 */
import { ref } from 'vue'
import { isOn, type AppConfig, type MusicConfig, type MusicItem } from '@/api/system/app-config'
import { readFields, readList, readOptionalNumber, readText } from '@/api/read'
import { StreamPlayer } from '@/platform/audio'
import { clamp } from '@/platform/clamp'
import { canSaveFiles, download, removeSavedFile, savedFileUrl, saveFile } from '@/platform/files'
import { logMessage } from '@/platform/log'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StoredValues {
    /** Present while the user has switched the music off. */
    music_manual_off: '1'
    /**
     * Removed when the list changes, so that a new list starts at its first track.
     */
    music_index: number
    /** Maps each track's URL to its saved file. */
    music_file_cache: Record<string, string>
    music_failed_urls: string[]
    music_cache_version: string
    music_signature: string
    /** The home page's copy of the configuration, music list included. */
    index_config_cache: AppConfig
  }
}

type Track = MusicItem & { url: string }

const CACHE_VERSION = '2'
const SKIP_AFTER_MS = 1000

export const musicConfig = ref<MusicConfig | null>(null)
/** An index into the playable items. */
export const musicIndex = ref(0)
export const musicPlaying = ref(false)

let player: StreamPlayer | undefined
/** The track loaded in the player. */
let current: { track: Track; copy?: string } | undefined
/**
 * The pending skip after a failure. `playMusic` and `pauseMusic` cancel it, or it would override
 * what the user just chose.
 */
let skipping: ReturnType<typeof setTimeout> | undefined
/**
 * Ends the skipping when tracks fail with lost connections, since those failures don't shorten the
 * playable list.
 */
let failuresInARow = 0

const log = (...values: unknown[]) => logMessage('log', 'utils/music', ...values)

const failedUrls = () => readList(storage.get('music_failed_urls'), readText)
const savedCopies = () =>
  Object.fromEntries(
    Object.entries(readFields(storage.get('music_file_cache'))).filter(
      (copy): copy is [string, string] => typeof copy[1] === 'string',
    ),
  )

/**
 * An item without `enabled` counts as enabled; only an explicit `false` or a missing URL drops it.
 */
function usableItems(config = musicConfig.value): Track[] {
  return (config?.items ?? []).filter((item): item is Track => item.enabled !== false && Boolean(item.url))
}

export function getPlayableItems(): Track[] {
  const failed = failedUrls()
  return usableItems().filter(({ url }) => !failed.includes(url))
}

/** The service offers music and the user hasn't switched it off. */
export const isMusicOn = () => isOn(musicConfig.value?.enabled) && !storage.get('music_manual_off')

/** Applies the music configuration; if nothing has changed, playback continues. */
export function initMusic(config?: MusicConfig | null) {
  const previous = musicConfig.value
  const next = config ? { ...config } : null
  // The configuration is kept even when nothing may play, because `setMusicEnabled` later starts
  // from it.
  if (!next || !isOn(next.enabled) || storage.get('music_manual_off') || !usableItems(next).length) {
    destroyMusicPlayer()
    musicConfig.value = next
    return
  }
  if (storage.get('music_cache_version') !== CACHE_VERSION) {
    log('[Music] 缓存版本过期，清除旧缓存')
    clearMusicCache()
  }
  // Covers only what makes saved copies outdated: a track A at a.mp3 gives "A|a.mp3|1". A new
  // volume or mode leaves the copies alone.
  const signature = (next.items ?? [])
    .map(({ name = '', url = '', enabled }) => `${name}|${url}|${enabled === false ? 0 : 1}`)
    .join(',')
  if (signature !== storage.get('music_signature')) {
    log('[Music] 检测到服务端音乐列表变化，清除缓存')
    clearMusicCache()
    storage.set('music_signature', signature)
  }
  musicConfig.value = next
  // `musicConfig` is already replaced here, so a new mode applies when the track ends. Without
  // this return, each refresh of the configuration would restart the song.
  if (current && previous && playsTheSame(previous, next)) return
  destroyMusicPlayer()
  musicIndex.value = 0
  void playMusic(readOptionalNumber(storage.get('music_index')))
}

/** Ignores `mode`, which matters only when a track ends. */
function playsTheSame(one: MusicConfig, other: MusicConfig) {
  return (
    one.enabled === other.enabled &&
    one.volume === other.volume &&
    JSON.stringify(one.items) === JSON.stringify(other.items)
  )
}

export async function playMusic(index?: number) {
  const items = getPlayableItems()
  // Takes the first candidate that points at a track: with three items, an `index` of 5 and a
  // `musicIndex` of 1, it is 1. It stays undefined only for an empty list.
  const position = [index, musicIndex.value, 0].find(position => position !== undefined && items[position])
  const track = items[position ?? 0]
  if (!isMusicOn() || position === undefined || !track) return
  clearTimeout(skipping)
  musicIndex.value = position
  // Set before the wait below, so that a pause during the wait can turn it off again.
  musicPlaying.value = true
  storage.set('music_index', position)
  player ??= createMusicPlayer()
  player.volume = volumeOf(musicConfig.value)

  // A new object for each call, even for the same track: its identity shows after the wait whether
  // this call is still the latest.
  const chosen = (current = { track, copy: savedCopies()[track.url] })
  const copy = chosen.copy && (await savedFileUrl(chosen.copy))
  // A later call or `destroyMusicPlayer` has taken over, so nobody will load this URL and it is
  // released.
  if (current !== chosen) return URL.revokeObjectURL(copy ?? '')
  if (chosen.copy && !copy) {
    log('[Music] cached file missing, fallback to remote', track.name || track.url)
    // With the entry gone, `onChange` downloads the track again once the remote stream plays.
    forgetCopy(chosen)
  }
  log(copy ? '[Music] playing cached' : '[Music] playing stream from remote', track.name || track.url)
  player.load(copy || track.url)
  // The user may have paused meanwhile.
  if (musicPlaying.value) player.play()
}

function volumeOf(config: MusicConfig | null) {
  return clamp(config?.volume ?? 50, 0, 100) / 100
}

export function pauseMusic() {
  clearTimeout(skipping)
  player?.pause()
  musicPlaying.value = false
}

export function resumeMusic() {
  if (!isMusicOn()) return
  // `current` is empty after a failed track, so there is nothing to continue and a track has to be
  // loaded first.
  if (!player || !current) return void playMusic()
  player.play()
  musicPlaying.value = true
}

export function nextMusic() {
  const { length } = getPlayableItems()
  if (!length) return
  let next = musicIndex.value + 1
  if (musicConfig.value?.mode === 'random') {
    next = Math.floor(Math.random() * length)
    // A draw of the current track moves on by one: with three tracks at index 2, a drawn 2 becomes
    // 3, which wraps to 0. A single track just repeats.
    if (next === musicIndex.value) next++
  }
  void playMusic(next % length)
}

export function prevMusic() {
  const { length } = getPlayableItems()
  // At index 0 of three tracks this gives 3 - 1 = 2, the last one. An empty list gives -1, which
  // `playMusic` ignores.
  void playMusic((musicIndex.value || length) - 1)
}

/** The user's music switch. */
export function setMusicEnabled(enabled: boolean) {
  if (!enabled) {
    storage.set('music_manual_off', '1')
    pauseMusic()
    return
  }
  // Must come first, since `resumeMusic` and `initMusic` both refuse to play while the entry
  // exists.
  storage.remove('music_manual_off')
  if (current) resumeMusic()
  else initMusic(musicConfig.value)
}

function destroyMusicPlayer() {
  pauseMusic()
  player?.stop()
  current = undefined
  failuresInARow = 0
}

function createMusicPlayer() {
  return new StreamPlayer({
    onChange(playing) {
      musicPlaying.value = playing
      if (!playing || !current) return
      failuresInARow = 0
      if (!current.copy) void keepCopy(current.track)
    },
    onEnd() {
      if (musicConfig.value?.mode === 'single') void playMusic()
      else nextMusic()
    },
    onError(error, lost) {
      log('[Music] play error:', error)
      if (!current || !player) return
      const { track } = current
      if (current.copy) {
        log('[Music] 本地缓存文件失效，已清除:', track.url)
        // Also empties `current.copy`, so a second error on the same track goes on to the branch
        // below instead of retrying forever.
        forgetCopy(current)
        player.load(track.url)
        if (musicPlaying.value) player.play()
        return
      }
      current = undefined
      musicPlaying.value = false
      // A network error doesn't mean that the track is broken.
      if (!lost) {
        storage.set('music_failed_urls', [...new Set(failedUrls()).add(track.url)])
        log('[Music] 已记录失效URL:', track.url)
      }
      const { length } = getPlayableItems()
      // If every track has failed, the server is probably down: forget the failures, so the next play retries them.
      if (!length) storage.remove('music_failed_urls')
      // With three usable tracks, the first and second failure in a row schedule a skip; the third
      // stops and resets the count.
      if (length && ++failuresInARow < usableItems().length) skipping = setTimeout(nextMusic, SKIP_AFTER_MS)
      else failuresInARow = 0
    },
  })
}

function forgetCopy(playing: { track: Track; copy?: string }) {
  const { [playing.track.url]: path, ...others } = savedCopies()
  storage.set('music_file_cache', others)
  if (path) void removeSavedFile(path)
  playing.copy = undefined
}

/**
 * `onChange` can fire again while a download runs, for example after a pause; this keeps it from
 * starting a second one.
 */
const downloading = new Set<string>()

/** Downloads a track in the background, so that later plays need no network. */
async function keepCopy({ url, name }: Track) {
  if (!canSaveFiles || downloading.has(url) || savedCopies()[url]) return
  downloading.add(url)
  try {
    const { status, body } = await download(url)
    // The list may have changed since.
    if (status !== 200 || !usableItems().some(item => item.url === url)) return
    // The phone detects the format by the file extension.
    const copy = `music-${Math.random().toString(36).slice(2)}.${/\.(mp3|m4a|aac|ogg|wav|flac)\b/i.exec(url)?.[1] ?? 'mp3'}`
    // The file is written before its entry, and the entries are read again after the waits, so
    // that other downloads finished meanwhile aren't lost. If the entry can't be stored, the file
    // is removed, as nothing would refer to it.
    await saveFile(copy, body)
    if (storage.set('music_file_cache', { ...savedCopies(), [url]: copy }))
      log('[Music] async cached to local', name || url)
    else await removeSavedFile(copy)
  } catch (error) {
    log('[Music] async cache download fail', error)
  } finally {
    downloading.delete(url)
  }
}

function clearMusicCache() {
  // The paths have to be read before the next line removes the entries that hold them.
  for (const path of Object.values(savedCopies())) void removeSavedFile(path)
  storage.remove('music_index', 'index_config_cache', 'music_file_cache', 'music_failed_urls')
  storage.set('music_cache_version', CACHE_VERSION)
  log('[Music] 缓存已清理：服务端音乐列表发生变化')
}
