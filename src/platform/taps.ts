import { drawnPages, topPage, type Page } from './pages'

/** A finger that taps again this soon and this close still means what it saw before its first tap. */
const DOUBLE_TAP_MS = 400
const DOUBLE_TAP_PX = 24
/** A pressed button shrinks a little, which is no move. */
const MOVED_PX = 12
/** Who keeps tapping the way back, page after page, gets there at this pace. */
const STEADY_MS = 700
/** A button that changes later than this after its tap changes for another reason. */
const SLOW_REPLY_MS = 3000
/** A dialog that opens within this time of a tap was opened by it. */
const ANSWERED_MS = 100

/** A press, and what lay under the finger. */
interface Tap {
  x: number
  y: number
  time: number
  page?: Page
  /** The dialog or the page. */
  surface: Element
  button: Element | null
  place?: DOMRect
  words: string
}

const surfaceOf = (target: Element) => target.closest('.overlay-layer, .page-frame') ?? document.body
/** Without digits: a count or a countdown doesn't change what the button does. */
const wordsOf = (button: Element | null) =>
  `${button?.getAttribute('aria-label') ?? ''}${button?.textContent ?? ''}`.replace(/[\d\s]+/g, '')
const isNear = (one: Tap, { clientX, clientY }: MouseEvent) =>
  Math.hypot(clientX - one.x, clientY - one.y) < DOUBLE_TAP_PX

let pressed: Tap | undefined
let byMouse = false
/** The press is the second of a double tap, and meets something that wasn't there at the first. */
let stray = false
/** The press came too soon after its dialog had opened by itself. */
let early = false
let last: Tap | undefined
/** The newest tap at the same place, ignored or not. */
let lastTime = -Infinity
let changedAt = -Infinity
let clickedAt = -Infinity

/** Notes when the tapped button gets another text or is replaced, which may be long after the tap. */
let shownWords = ''
const changes = new MutationObserver(() => {
  const words = last?.button?.isConnected ? wordsOf(last.button) : ''
  const now = performance.now()
  if (words !== shownWords && last && now - last.time < SLOW_REPLY_MS && last.page === topPage()) changedAt = now
  shownWords = words
})

function meetsNews({ surface, button, words }: Tap, before: Tap) {
  if (surface !== before.surface) return true
  if (!button) return false
  if (button === before.button) return words !== before.words
  // Another button is news if the first one has made way for it, or if it has appeared where there was none.
  const now = (before.button ?? button).getBoundingClientRect()
  if (before.place) return !now.width || Math.hypot(now.x - before.place.x, now.y - before.place.y) > MOVED_PX
  return before.x >= now.left && before.x < now.right && before.y >= now.top && before.y < now.bottom
}

function press(event: PointerEvent) {
  const { target, isPrimary, pointerType, clientX: x, clientY: y, timeStamp: time } = event
  if (!isPrimary || !(target instanceof Element)) return
  byMouse = pointerType === 'mouse'
  const button = target.closest('button, a, [role=button]')
  const place = button?.getBoundingClientRect()
  pressed = { x, y, time, page: topPage(), surface: surfaceOf(target), button, place, words: wordsOf(button) }
  early = pressed.surface.matches('.is-surprising')
  stray = last !== undefined && isHasty(pressed, last) && isNear(last, event) && meetsNews(pressed, last)
}

function isHasty({ time, surface, words }: Tap, first: Tap) {
  // A busy phone answers late, and the finger can't see the answer before.
  const answered = Math.max(first.time, clickedAt - ANSWERED_MS)
  const isSteady = surface.matches('.page-frame') && words !== '' && words === first.words
  if (isSteady && time - answered >= STEADY_MS) return false
  return time - Math.max(lastTime, answered, changedAt) < DOUBLE_TAP_MS
}

/** Buttons that are disabled get no click, but an impatient finger taps them too. */
function release(event: PointerEvent) {
  if (!event.isPrimary || !pressed || !isNear(pressed, event)) return
  lastTime = pressed.time
  if (!stray) {
    last = pressed
    changedAt = -Infinity
    shownWords = last.words
    changes.disconnect()
    if (last.button?.parentElement)
      changes.observe(last.button.parentElement, {
        attributeFilter: ['aria-label'],
        childList: true,
        characterData: true,
        subtree: true,
      })
  }
}

/**
 * Ignores a click on a page that is leaving or being covered, and one that meets what the finger didn't aim at: the
 * second tap of a double tap, or a tap under which a dialog has just opened.
 */
function holdStrayTap(event: MouseEvent) {
  const { target, detail } = event
  if (!(target instanceof Element)) return
  const page = topPage()
  const isBelow = drawnPages.some(other => other !== page && other.element?.contains(target))
  // The click count is reliable for a mouse, but not for touch on every phone. It is 0 for the keyboard.
  const surface = surfaceOf(target)
  const isStray = byMouse ? detail > 1 && stray : detail > 0 && (early || stray || surface !== pressed?.surface)
  if (!isBelow && !isStray) {
    // The loading layer is no surface, and a tap on it opens nothing.
    if (surface !== document.body) clickedAt = performance.now()
    return
  }
  event.preventDefault()
  event.stopPropagation()
}

/** Whether a tap has just been answered, so that what opens now is no surprise. */
export const hasJustTapped = () => performance.now() - clickedAt < ANSWERED_MS

export function guardTaps() {
  const guard = new AbortController()
  const options = { capture: true, signal: guard.signal }
  document.addEventListener('pointerdown', press, options)
  document.addEventListener('pointerup', release, options)
  document.addEventListener('click', holdStrayTap, options)
  return () => guard.abort()
}
