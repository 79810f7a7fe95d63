import { onScopeDispose } from 'vue'

const REST_MS = 100

/** Listeners for a scroll area that call `rested` once scrolling has stopped and the finger is lifted. */
export function useScrollRest(rested: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let held = false
  const wait = () => {
    clearTimeout(timer)
    timer = setTimeout(() => held || rested(), REST_MS)
  }
  const letGo = () => {
    held = false
    wait()
  }
  onScopeDispose(() => clearTimeout(timer))
  return { onScrollPassive: wait, onTouchstartPassive: () => (held = true), onTouchend: letGo, onTouchcancel: letGo }
}
