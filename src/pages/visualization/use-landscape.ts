import { ref, watch } from 'vue'
import { keepAwake, setFullScreen } from '@/platform/full-screen'
import { onBackPress, onHide, onShow } from '@/platform/pages'
import { lockOrientation } from '@/platform/screen'
import { storage } from '@/platform/storage'
import { isWallUp } from '@/utils/notices/held'

export type WallMode = 'compact' | 'large'

declare module '@/platform/storage' {
  interface StoredValues {
    visualization_display_mode: WallMode
  }
}

/** Takes the whole screen, sideways. While the screen stays upright, the styles of `wall-sideways` turn the app instead. */
function takeScreen() {
  let wanted = true
  const letSleep = keepAwake()
  isWallUp.value = true
  document.documentElement.classList.add('wall-sideways')
  // Browsers lock only in full screen.
  const full = setFullScreen(true)
  void full.then(() => wanted && lockOrientation('landscape'))
  return async () => {
    wanted = false
    letSleep()
    isWallUp.value = false
    document.documentElement.classList.remove('wall-sideways')
    await full
    void lockOrientation('portrait')
    await setFullScreen(false)
  }
}

export function useLandscape() {
  const landscapeMode = ref(false)
  const displayMode = ref<WallMode>(storage.get('visualization_display_mode') === 'large' ? 'large' : 'compact')
  watch(displayMode, mode => storage.set('visualization_display_mode', mode))

  const shown = ref(false)
  onShow(() => (shown.value = true))
  onHide(() => (shown.value = false))

  // At once: full screen is granted only to the tap itself.
  watch(
    () => landscapeMode.value && shown.value,
    (sideways, _, onCleanup) => sideways && onCleanup(takeScreen()),
    { flush: 'sync' },
  )

  onBackPress(() => {
    if (!landscapeMode.value) return false
    landscapeMode.value = false
    return true
  })

  return { landscapeMode, displayMode }
}
