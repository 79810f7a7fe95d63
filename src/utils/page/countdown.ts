import { onScopeDispose, ref } from 'vue'
import { useOwnPage } from '@/platform/pages'

/** A countdown in seconds, based on the clock, so it stays right after the app was in the background. */
export function useCountdown() {
  const left = ref(0)
  let end = 0
  let timer: ReturnType<typeof setInterval> | undefined

  function tick() {
    left.value = Math.max(0, Math.ceil((end - Date.now()) / 1000))
    if (!left.value) clearInterval(timer)
  }

  function start(seconds: number) {
    end = Date.now() + seconds * 1000
    clearInterval(timer)
    timer = setInterval(tick, 1000)
    tick()
  }

  const stop = () => start(0)

  useOwnPage()?.hook('show', tick)
  onScopeDispose(stop)
  return { left, start, stop }
}
