/** Page transitions. A page moves as a whole; between tabs only the content above the shared bar moves. */
type State = { transform?: string; opacity?: number }

interface Transition {
  /** The moving page's off-screen state. */
  away: State
  /** The state of the page beneath while it is covered. */
  other?: State
  /** The moving page is closing, not opening. */
  leaves?: true
}

const shift = (x: number, y = 0) => `translate3d(${x}%, ${y}%, 0)`
const receding: State = { transform: 'scale(.94)', opacity: 0.5 }
const aside: State = { transform: shift(-28), opacity: 0.6 }

const toRight: Transition = { away: { transform: shift(100) }, other: { opacity: 0.5 } }
const toLeft: Transition = { away: { transform: shift(-100) }, other: { opacity: 0.5 } }
const above: Transition = { away: { transform: shift(0, -100) }, other: receding }
const below: Transition = { away: { transform: shift(0, 100) }, other: receding }
/** Starts partly on screen, so that its top shows in the first frame. */
const rising: Transition = { away: { transform: shift(0, 82) }, other: receding }
const pushed: Transition = { away: { transform: shift(100) }, other: aside }
const faded: Transition = { away: { opacity: 0 } }
const smaller: Transition = { away: { transform: 'scale(.86)', opacity: 0 } }
const tiny: Transition = { away: { transform: 'scale(.4)', opacity: 0 } }
const out = (transition: Transition): Transition => ({ ...transition, leaves: true })

const pageTransitions = {
  'slide-in-right': toRight,
  'slide-in-left': toLeft,
  'slide-in-top': above,
  'slide-in-bottom': rising,
  'pop-in': pushed,
  'fade-in': faded,
  'zoom-fade-out': smaller,
  'zoom-out': tiny,
  'slide-out-right': out(toRight),
  'slide-out-left': out(toLeft),
  'slide-out-top': out(above),
  'slide-out-bottom': out(below),
  'pop-out': out(pushed),
  'fade-out': out(faded),
  'zoom-fade-in': out(smaller),
  'zoom-in': out(tiny),
  none: undefined,
} satisfies Record<string, Transition | undefined>

export type TransitionName = keyof typeof pageTransitions

/** Tabs slide side by side, or fade and zoom in place. */
const tabTransitions: { [Name in TransitionName]?: Transition } = {
  'slide-in-right': { away: { transform: shift(100) }, other: { transform: shift(-100) } },
  'slide-in-left': { away: { transform: shift(-100) }, other: { transform: shift(100) } },
  'slide-in-bottom': { away: { transform: shift(0, 10), opacity: 0 } },
  'slide-in-top': { away: { transform: shift(0, -10), opacity: 0 } },
  'zoom-fade-out': { away: { transform: 'scale(.9)', opacity: 0 }, other: { transform: 'scale(1.06)' } },
  'zoom-fade-in': { away: { transform: 'scale(1.1)', opacity: 0 }, other: { transform: 'scale(.94)' } },
  'fade-in': faded,
}

export interface Motion {
  animation: TransitionName
  duration: number
  /** Both are tab pages: their bar stays where it is. */
  betweenTabs?: boolean
}

const calm = matchMedia('(prefers-reduced-motion: reduce)')

/** Animates the arriving and the leaving page; resolves when both have finished. */
export async function play(
  { animation, duration, betweenTabs = false }: Motion,
  arriving?: HTMLElement,
  leaving?: HTMLElement,
) {
  let transition: Transition | undefined = betweenTabs ? tabTransitions[animation] : pageTransitions[animation]
  if (!transition || !arriving || !leaving || duration <= 0) return
  if (calm.matches) {
    transition = { ...faded, leaves: transition.leaves }
    duration = Math.min(duration, 150)
  }
  const { away, other, leaves } = transition
  const options: KeyframeAnimationOptions = { duration, easing: 'cubic-bezier(.32, .72, 0, 1)', fill: 'both' }

  // Between tabs, move only the new page's content so that its bar stays put. The old page may be scrolled, so it moves
  // as a whole.
  const content = betweenTabs ? (arriving.querySelector('.page-scroll') ?? arriving) : arriving
  const comes = leaves ? other : away
  const goes = leaves ? away : other
  // A closing page that fades is gone before its animation ends: taps reach the page beneath.
  if (leaves && away.opacity === 0) leaving.style.pointerEvents = 'none'
  if (betweenTabs) {
    arriving.dataset.tabSwitch = 'in'
    leaving.dataset.tabSwitch = 'out'
  }
  const arrival = comes && content.animate([standingOf(content, comes) ?? comes, restOf(comes)], options)
  const departure = goes && leaving.animate([standingOf(leaving, goes) ?? restOf(goes), goes], options)
  await Promise.allSettled([arrival?.finished, departure?.finished])

  if (arriving.dataset.tabSwitch === 'in') delete arriving.dataset.tabSwitch
  // Drop the transform from pages that stay, as it would keep a compositor layer. A closed page is about to be removed.
  arrival?.cancel()
  if (!leaves) departure?.cancel()
}

const restOf = ({ transform, opacity }: State): Keyframe => ({
  ...(transform && { transform: 'none' }),
  ...(opacity !== undefined && { opacity: 1 }),
})

/** The current state of an element in mid-animation, so that the next animation starts from there. */
function standingOf(element: Element, state: State): Keyframe | undefined {
  if (!element.getAnimations().length) return undefined
  const { transform, opacity } = getComputedStyle(element)
  return { ...(state.transform && { transform }), ...(state.opacity !== undefined && { opacity }) }
}
