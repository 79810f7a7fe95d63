import { onScopeDispose } from 'vue'

const REST_MS = 100

/** Listeners for a scroll area that tell when it has come to rest: nothing moves, and no finger holds it. */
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
  return { onScrollPassive: wait, onTouchstartPassive: () => held = true, onTouchend: letGo, onTouchcancel: letGo }
}
