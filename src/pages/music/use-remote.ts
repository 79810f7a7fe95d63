/*
 * Drives the app-wide music player from a page. Playback state comes from the shared music module,
 * while the switch and the playable tracks are copied into local refs by a poll each second and
 * right after the switch is flipped. If the app's configuration withdraws the music feature,
 * showing the page or flipping the switch leads back out.
 */
import { computed, reactive, ref } from 'vue'
import { isOn } from '@/api/system/app-config'
import { showToast } from '@/platform/dialogs'
import { onShow, useLater, usePoll } from '@/platform/pages'
import { backOrHome } from '@/utils/page/navigation'
import {
  getPlayableItems,
  isMusicOn,
  musicConfig,
  musicIndex,
  musicPlaying,
  pauseMusic,
  playMusic,
  resumeMusic,
  setMusicEnabled,
} from '@/utils/sound/music'

/**
 * `next` closes a cycle: sequence, random, single, then sequence again.
 */
const MODES = {
  sequence: { text: '列表循环', next: 'random' },
  random: { text: '随机播放', next: 'single' },
  single: { text: '单曲循环', next: 'sequence' },
} as const

export const trackName = (track?: { name?: string }) => track?.name || '未知曲目'

/** The remote control of the app's music. */
export function useRemote() {
  const enabled = ref(isMusicOn())
  const tracks = ref(getPlayableItems())
  const playing = computed(() => enabled.value && musicPlaying.value)
  const mode = computed(() => MODES[musicConfig.value?.mode ?? 'sequence'])
  const currentTrackName = computed(() =>
    tracks.value.length ? trackName(tracks.value[musicIndex.value]) : '暂无可播曲目',
  )
  const isOffered = () => isOn(musicConfig.value?.enabled)

  /** The music switch and the failed tracks live in storage, which isn't reactive. */
  function syncMusicState() {
    enabled.value = isMusicOn()
    tracks.value = getPlayableItems()
  }
  usePoll(1000, syncMusicState, { atOnce: true })

  const later = useLater()
  onShow(() => {
    if (isOffered()) return
    showToast({ title: '音乐功能已关闭' })
    later(300, backOrHome)
  })

  function switchMusic(on: boolean) {
    if (!isOffered()) return backOrHome()
    setMusicEnabled(on)
    syncMusicState()
  }

  function togglePlay() {
    // With the music off, a tap only switches it on; pausing and resuming apply once it is
    // enabled.
    if (!enabled.value) switchMusic(true)
    else if (playing.value) pauseMusic()
    else resumeMusic()
  }

  function selectMusicItem(index: number) {
    if (!isOffered()) return
    // The switch goes on before the track is started, and `enabled` is refreshed with it, as
    // `playing` stays false without it.
    if (!enabled.value) switchMusic(true)
    void playMusic(index)
  }

  function switchPlayMode() {
    // Without a configuration there is nothing to write, and the mode stays at the `sequence`
    // default.
    if (musicConfig.value) musicConfig.value.mode = mode.value.next
    showToast({ title: mode.value.text, duration: 1200 })
  }

  return reactive({
    enabled,
    tracks,
    playing,
    mode,
    currentTrackName,
    switchMusic,
    togglePlay,
    selectMusicItem,
    switchPlayMode,
  })
}
