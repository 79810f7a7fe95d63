import { onScopeDispose, ref } from 'vue'
import { loadUiPrefs, pick } from '@/utils/look/ui-prefs'

const PACES = { slow: 1.4, normal: 1, snappy: 0.7, instant: 0.2 }

export const prefersLessMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/** How much longer than at normal speed everything takes. */
export const pace = () => pick(PACES, loadUiPrefs().animSpeed, 1)

/** A cancelled animation counts as ended. */
const ended = (animation?: Animation) =>
  new Promise<void>(resolve =>
    animation
      ? void animation.finished.then(
          () => resolve(),
          () => resolve(),
        )
      : resolve(),
  )

/** A duration, adjusted to the user's animation settings. */
export const paced = (milliseconds: number) => (prefersLessMotion() ? 0 : milliseconds * pace())

/** Animates an element; resolves when it has finished. */
export const move = (
  element: Element | null | undefined,
  frames: Keyframe[],
  milliseconds: number,
  options: KeyframeAnimationOptions = {},
) => ended(element?.animate(frames, { ...options, duration: paced(milliseconds) }))

/** A pause to look at the result. It runs on the animation clock, and is kept with reduced motion. */
export function rest(milliseconds: number) {
  const pause = new Animation(new KeyframeEffect(null, null, milliseconds * pace()))
  pause.play()
  return ended(pause)
}

/** The elements driven by a number, and the transform for a given value. */
export type Moved = [elements: Iterable<Element | null>, transform: (value: number) => string]

interface Course extends KeyframeAnimationOptions {
  /** For a curve that CSS easing can't express. */
  curve?: (progress: number) => number
}

const CURVE_STEPS = 120

/** A number animated on the compositor, which can be interrupted in mid-flight. The template shows `target`. */
export function useGlide(moved: () => Moved[]) {
  const target = ref(0)
  let running: Animation[] = []
  let valueAt = (_progress: number) => 0

  function now() {
    const progress = running[0]?.effect?.getComputedTiming().progress
    return typeof progress === 'number' ? valueAt(progress) : target.value
  }

  function jump(value: number) {
    for (const animation of running.splice(0)) animation.cancel()
    target.value = value
  }
  onScopeDispose(() => jump(0))

  function glide(from: number, to: number, { curve, ...timing }: Course) {
    jump(to)
    valueAt = progress => from + (to - from) * (curve?.(progress) ?? progress)
    const steps = curve ? CURVE_STEPS : 1
    const values = Array.from({ length: steps + 1 }, (_, step) => valueAt(step / steps))
    running = moved().flatMap(([elements, transform]) =>
      [...elements].flatMap(element => element?.animate({ transform: values.map(transform) }, timing) ?? []),
    )
    return ended(running[0])
  }

  return { target, now, jump, glide }
}
