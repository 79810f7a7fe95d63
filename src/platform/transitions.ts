/** The named page transitions: how the page on top comes in or goes out, and what the one below does meanwhile. */
const right = 'translate3d(100%, 0, 0)'
const left = 'translate3d(-100%, 0, 0)'
const above = 'translate3d(0, -100%, 0)'
const below = 'translate3d(0, 100%, 0)'
const aside = 'translate3d(-28%, 0, 0)'

type State = { transform?: string, opacity?: number }
const transitions = {
  'slide-in-right': { away: { transform: right } },
  'slide-in-left': { away: { transform: left } },
  'slide-in-top': { away: { transform: above } },
  'slide-in-bottom': { away: { transform: below } },
  'pop-in': { away: { transform: right }, under: { transform: aside } },
  'fade-in': { away: { opacity: 0 } },
  'zoom-fade-out': { away: { transform: 'scale(.86)', opacity: 0 } },
  'zoom-out': { away: { transform: 'scale(.4)', opacity: 0 } },
  'slide-out-right': { away: { transform: right }, leaves: true },
  'slide-out-left': { away: { transform: left }, leaves: true },
  'slide-out-top': { away: { transform: above }, leaves: true },
  'slide-out-bottom': { away: { transform: below }, leaves: true },
  'pop-out': { away: { transform: right }, under: { transform: aside }, leaves: true },
  'fade-out': { away: { opacity: 0 }, leaves: true },
  'zoom-fade-in': { away: { transform: 'scale(.86)', opacity: 0 }, leaves: true },
  'zoom-in': { away: { transform: 'scale(.4)', opacity: 0 }, leaves: true },
  'none': undefined,
} satisfies Record<string, { away: State, under?: State, leaves?: true } | undefined>

export type TransitionName = keyof typeof transitions

export interface Motion { animation: TransitionName, duration: number }

const calm = matchMedia('(prefers-reduced-motion: reduce)')

/** Plays a transition on the page on top and the one below it, and ends when both stand still. */
export async function play({ animation, duration }: Motion, top?: HTMLElement, under?: HTMLElement) {
  const transition: { away: State, under?: State, leaves?: true } | undefined = transitions[calm.matches && animation !== 'none' ? (animation.includes('out') ? 'fade-out' : 'fade-in') : animation]
  if (!transition || !top || duration <= 0) return
  const run = (element: HTMLElement, state: State) => {
    const rest: State = { ...state.transform && { transform: 'none' }, ...state.opacity !== undefined && { opacity: 1 } }
    return element.animate(transition.leaves ? [rest, state] : [state, rest], {
      duration: calm.matches ? Math.min(duration, 150) : duration,
      easing: transition.leaves ? 'cubic-bezier(.32, 0, .67, .2)' : 'cubic-bezier(.2, .85, .25, 1)',
      fill: 'both',
    })
  }
  const running = [run(top, transition.away), ...under && transition.under ? [run(under, transition.under)] : []]
  await Promise.allSettled(running.map(animation => animation.finished))
  // A page that stays must not keep the transform: it would hold a layer, and the page below may be revealed again.
  for (const animation of running) if (!transition.leaves || animation !== running[0]) animation.cancel()
}
