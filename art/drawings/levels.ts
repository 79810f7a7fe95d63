/*
 * Builds a gem and a crown around 0, 0 and sets them on emblems, medals and two larger scenes.
 * Both are exported as bare shapes, so a change to an outline also shows in the drawings of other
 * modules. They refer to gradients and filters that `drawing` defines, so they have to end up
 * inside one.
 */
import { accent, at, drawing, gold, medium, pink, sky, small, stroke } from './clay.ts'
import { mascot } from './mascot.ts'
import { dot, shadow, sparkle } from './props.ts'

// What tells of a membership. Each stands around its own middle, about 200 wide.

const facet = (path: string, colour: string, opacity: number) =>
  `<path d="${path}" fill="${colour}" opacity="${opacity}"/>`

/**
 * The facets lie flat over the shaded stone. White is strongest in the middle, at 0.6, and weaker
 * at the left, 0.42, and the right, 0.2. `shade` darkens the lower right, and the lower left keeps
 * the plain colour.
 */
export const gem = (colour: string, shade: string) =>
  small(
    `<path fill="${colour}" d="M-50 -76H50Q58 -76 63 -69L96 -26Q102 -17 95 -8L9 88Q0 97 -9 88L-95 -8Q-102 -17 -96 -26L-63 -69Q-58 -76 -50 -76Z"/>`,
  ) +
  facet('M0 -74L42 -18H-42Z', '#fff', 0.6) +
  facet('M-56 -73L-42 -18H-97Z', '#fff', 0.42) +
  facet('M56 -73L97 -18H42Z', '#fff', 0.2) +
  facet('M-42 -18H42L0 91Z', '#fff', 0.22) +
  facet('M42 -18H97L3 90Z', shade, 0.4)

/**
 * The order counts: the balls cover the three points, and the band, from 48 to 78, covers the foot
 * that ends at 56.
 */
export const crown =
  medium(
    `<path fill="${gold}" d="M-76 56L-96 -40Q-97 -50 -87 -44L-44 -10L-7 -68Q0 -77 7 -68L44 -10L87 -44Q97 -50 96 -40L76 56Z"/>`,
  ) +
  small(dot(-92, -50, 13, gold) + dot(0, -76, 15, gold) + dot(92, -50, 13, gold)) +
  small(`<rect x="-82" y="48" width="164" height="30" rx="15" fill="#ffb53d"/>`) +
  small(`<path fill="${pink}" d="M0 -14L20 12L0 38L-20 12Z"/>` + dot(-50, 22, 9, accent) + dot(50, 22, 9, accent))

/**
 * The middle of the box is 0, 4, as -108 + 112 = 4. Medals are centred there, and their radius of
 * 108 leaves 4 free at the edges.
 */
const emblem = (shapes: string) => drawing(144, shapes, [-112, -108, 224, 224])

export const ordinary = () => emblem(gem('#aeb9d6', '#5f6c8a'))
export const member = () => emblem(gem(gold, '#e07800') + sparkle(74, -70, 32, '#fff3c4'))
export const glory = () => emblem(crown)

/** A medal for the avatar of somebody with a pretty number. */
const medal = (ground: string, sign: string) => emblem(dot(0, 4, 108, gold) + medium(dot(0, 4, 92, ground)) + sign)
export const memberMedal = () => medal(accent, at(0, 10, gem(sky, '#5a6ad0'), 0, 0.62))
export const gloryMedal = () => medal('url(#night)', at(0, 2, crown, 0, 0.62))

/** 靓, in strokes: no font is at hand where pictures are made. */
export const prettyNumber = () =>
  drawing(
    96,
    `<rect width="96" height="96" rx="28" fill="${gold}"/>` +
      stroke(
        'M18 25H46M21 34H43M16 43H48M32 17V43M22 79V52H42V75Q42 79 37 79M22 60H42M22 68H42M56 56V21H77V56M66 33V52Q65 70 51 79M69 58V74Q69 79 74 79H79Q82 79 82 71',
        '#6b3a00',
        4.5,
      ),
    [0, 0, 96, 96],
  )

export const treasure = () =>
  drawing(
    360,
    shadow(200, 350, 150) +
      at(206, 196, crown, 8, 1.4) +
      at(78, 300, gem(accent, '#3a2fb0'), -16, 0.5) +
      at(330, 316, gem(pink, '#c22a62'), 14, 0.36) +
      sparkle(60, 90, 22) +
      sparkle(356, 70, 16, '#a184ff'),
  )

/**
 * The gem's point ends near 289, under the hand at 296 that is painted over it. The hat has the
 * same place, turn and scale as in `ads.ts`, so a new fit has to be made in both.
 */
export const crowned = () =>
  drawing(
    480,
    sparkle(52, 96, 15) +
      sparkle(352, 70, 12, '#a184ff') +
      shadow(200, 372, 130) +
      mascot({
        eyes: 'happy',
        mouth: 'laugh',
        hat: at(184, 62, crown, -8, 0.68),
        left: [42, 166, -20],
        right: [346, 296, 40],
        held: at(352, 246, gem(accent, '#3a2fb0'), 12, 0.46),
      }),
    [-6, -16, 416, 416],
  )
