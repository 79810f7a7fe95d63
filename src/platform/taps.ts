import { watch } from 'vue'
import { drawn, drawnPages, topPage, type Page } from './pages'

/**
 * An impatient finger taps again before it has seen what the first tap did. A click is ignored, in this order:
 *
 * 1. on a page that is leaving or being covered;
 * 2. on a dialog that opened by itself less than `SEEN_MS` ago;
 * 3. when something has appeared, gone or got another text since the last tap there, and that was drawn less than
 *    `SEEN_MS` ago, or the newest tap made less than `HASTY_MS` ago. Who taps the way back on one page after another
 *    waits for only one of them, for `SEEN_MS`;
 * 4. when that happened while the finger was down.
 *
 * The keyboard always counts; of a mouse and of a screen reader, only the second click of a double click may not.
 */

/** Nobody reacts sooner to what has just been drawn. */
export const SEEN_MS = 300
/** Who taps again this soon may not have looked. */
const HASTY_MS = 400
/** A dialog that opens this soon after a click is its answer, and no surprise. */
const ANSWER_MS = 100
const NEAR_PX = 24
/** An iPhone also clicks a button that the finger has missed by so little. */
const MISSED_PX = 13
const AROUND = [-1, 0, 1].flatMap(x => [-1, 0, 1].map(y => [x * MISSED_PX, y * MISSED_PX] as const))

interface Aim {
  button: Element | null
  words: string
  /** A point on the button. */
  spot: readonly [x: number, y: number]
}

/** A press, and what lay under the finger. */
interface Tap extends Aim {
  x: number
  y: number
  time: number
  page?: Page
  /** The dialog or the page. */
  surface: Element
  /** The dialog has just opened by itself. */
  surprised: boolean
  /** What lay around a finger that was on no button. */
  beside: Aim[]
}

const surfaceOf = (target: Element) => target.closest('.overlay-layer, .page-frame') ?? document.body
const buttonOf = (target: Element | null) => target?.closest('button, a, [role=button]') ?? null
/** Without digits: a count or a countdown doesn't change what the button does. */
const wordsOf = (button: Element | null) =>
  `${button?.getAttribute('aria-label') ?? ''}${button?.textContent ?? ''}`.replace(/[\d\s]+/g, '')
const aimAt = (x: number, y: number, button = buttonOf(document.elementFromPoint(x, y))): Aim => ({
  button,
  words: wordsOf(button),
  spot: [x, y],
})
const isNear = (one: Tap, other: Tap) => Math.hypot(other.x - one.x, other.y - one.y) < NEAR_PX

let pressed: Tap | undefined
let byMouse = false
/** The press meets what its finger can't have seen yet. */
let stray = false
let last: Tap | undefined
/** The newest tap, ignored or not. */
let lastTime = -Infinity
/** When the newest result of the last tap was drawn; until then it is in the future. */
let drawnAt = -Infinity
let drawings = 0
/** The newest click that wasn't ignored. */
let clickedAt = -Infinity

/** Call it when something changes that the last tap may have caused. */
export async function awaitDrawing() {
  const mine = ++drawings
  drawnAt = Infinity
  await drawn()
  if (mine === drawings) drawnAt = performance.now()
}

/** The reply to a tap may change the button long after it. Only the first change counts: what fades out is another. */
const changes = new MutationObserver(() => {
  if (!last?.button || (last.button.isConnected && wordsOf(last.button) === last.words)) return
  changes.disconnect()
  if (last.page === topPage()) void awaitDrawing()
})

function meetsNews({ surface, button, words }: Tap, before: Tap) {
  if (surface !== before.surface) return true
  if (!button) return false
  if (button === before.button) return words !== before.words
  // A neighbour is no news, unless it lies where the first one was.
  return buttonOf(document.elementFromPoint(...before.spot)) !== before.button
}

function isHasty({ time, surface, words }: Tap, before: Tap) {
  const leadsOn = surface !== before.surface && surface.matches('.page-frame') && words && words === before.words
  return leadsOn ? time - Math.min(lastTime, drawnAt) < SEEN_MS : time - lastTime < HASTY_MS || time - drawnAt < SEEN_MS
}

const isStray = (tap: Tap) =>
  tap.surprised || (last !== undefined && isNear(last, tap) && isHasty(tap, last) && meetsNews(tap, last))

function press(event: PointerEvent) {
  const { target, isPrimary, pointerType, width, height, pressure, clientX: x, clientY: y, timeStamp: time } = event
  if (!isPrimary || !(target instanceof Element)) return
  // A screen reader's touch has no size and no pressure, and may miss its target. Some phones report fingers of no size.
  byMouse = pointerType === 'mouse' || (width < 1 && height < 1 && !pressure)
  const aim = aimAt(x, y, buttonOf(target))
  const beside = aim.button || byMouse ? [] : AROUND.map(([dx, dy]) => aimAt(x + dx, y + dy))
  const surface = surfaceOf(target)
  const surprised = surface.matches('.is-surprising')
  pressed = { ...aim, x, y, time, page: topPage(), surface, surprised, beside }
  stray = isStray(pressed)
}

/** A button that was beside the finger, and is clicked although none lies under it, is the one that was tapped. */
function correctMiss(tap: Tap, button: Element | null) {
  const aim = button && tap.beside.find(aim => aim.button === button)
  if (aim && !aimAt(tap.x, tap.y).button) stray = isStray(Object.assign(tap, aim, { surface: surfaceOf(button) }))
}

function remember(tap: Tap) {
  lastTime = tap.time
  if (stray) return
  last = tap
  changes.disconnect()
  if (tap.button?.parentElement)
    changes.observe(tap.button.parentElement, {
      attributeFilter: ['aria-label'],
      childList: true,
      characterData: true,
      subtree: true,
    })
}

/** Disabled buttons get no click, but an impatient finger taps them too. */
function release() {
  if (pressed?.button?.matches(':disabled')) remember(pressed)
}

function holdStrayTap(event: MouseEvent) {
  const { target, detail } = event
  if (!(target instanceof Element)) return
  const page = topPage()
  const isBelow = drawnPages.some(other => other !== page && other.element?.contains(target))
  const surface = surfaceOf(target)
  // The click count is reliable for a mouse, but not for touch on every phone. It is 0 for the keyboard.
  const tap = detail > 0 ? pressed : undefined
  if (tap) correctMiss(tap, buttonOf(target))
  const hasChanged = ({ button, words }: Tap) => buttonOf(target) !== button || wordsOf(button) !== words
  const isIgnored = tap && (byMouse ? detail > 1 && stray : stray || surface !== tap.surface || hasChanged(tap))
  // A touch without a click, such as one that stops a gliding list, is no tap.
  if (tap) remember(tap)
  if (isBelow || isIgnored) {
    event.preventDefault()
    event.stopPropagation()
  } else if (surface !== document.body) {
    // The loading layer is no surface, and a tap on it opens nothing.
    clickedAt = performance.now()
    void awaitDrawing()
  }
}

export const hasJustTapped = () => performance.now() - clickedAt < ANSWER_MS

export function guardTaps() {
  const guard = new AbortController()
  const options = { capture: true, signal: guard.signal }
  document.addEventListener('pointerdown', press, options)
  document.addEventListener('pointerup', release, options)
  document.addEventListener('click', holdStrayTap, options)
  // A page may come long after the tap that has opened it.
  watch(topPage, awaitDrawing)
  return () => guard.abort()
}
