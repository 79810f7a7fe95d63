/*
 * Poses the mascot in whole scenes and draws the stations of the network diagnosis. Each picture
 * is a function that joins shapes from back to front and hands them to drawing. Those about
 * something missing go through scene, which puts the same halo, shadow and view behind them; the
 * stations reuse single props, scaled to much the same height.
 */
import { accent, at, drawing, gold, pink, sky, stroke } from './clay.ts'
import { type Hand, mascot, windUpKey } from './mascot.ts'
import * as prop from './props.ts'

/**
 * Shared by standing, welcoming and updating, so a change here moves the hand in all of them.
 */
const wave: Hand = [42, 166, -20]
/**
 * The lowered counterpart, for poses whose other hand holds something.
 */
const side: Hand = [58, 288, -150]

// The mascot by itself

export const standing = () => drawing(300, mascot({ eyes: 'happy', left: wave }), [14, 12, 360, 360])

/**
 * The disc of radius 200 fills the square of 400 and clips what is inside the group. Moving the
 * mascot down by 60 lets the round edge cut off its lower part.
 */
export const portrait = () =>
  drawing(
    360,
    `<clipPath id="disc"><circle cx="200" cy="200" r="200"/></clipPath><g clip-path="url(#disc)"><rect width="400" height="400" fill="${accent}"/>` +
      `<circle cx="120" cy="90" r="190" fill="#fff" opacity=".12"/>${at(0, 60, mascot({ left: null, right: null }))}</g>`,
  )

/**
 * The hands are crossed: left stands at x = 240 and right at 160, each 40 past the middle.
 */
export const lookingAway = () =>
  drawing(
    480,
    prop.shadow(200, 372, 130) +
      mascot({ eyes: 'closed', mouth: 'small', left: [240, 228, -16, 1.6], right: [160, 228, 16, 1.6] }),
  )

export const welcoming = () =>
  drawing(480, prop.shadow(200, 372, 130) + mascot({ mouth: 'laugh', left: wave, right: [346, 270, 70] }))

/**
 * Scaling by 0.92 would pull the middle from 200 to 184; the shift of 16 brings it back over the
 * shadow.
 */
export const celebrating = () =>
  drawing(
    480,
    prop.confetti +
      prop.shadow(200, 386, 90) +
      at(16, 14, mascot({ eyes: 'happy', mouth: 'laugh', left: [48, 156, -20], right: [352, 156, 20] }), 0, 0.92),
  )

// The mascot at work

export const announcing = () =>
  drawing(
    600,
    prop.shadow(194, 372, 130) +
      mascot({
        eyes: 'happy',
        mouth: 'laugh',
        left: side,
        right: [352, 268, 30],
        lean: -4,
        held: at(364, 208, prop.megaphone, -20, 0.9),
      }),
    [24, -36, 450, 450],
  )

/**
 * The view is widened for the rocket and the far sparkle, whose right tip, at 446 + 12 = 458, just
 * touches its edge.
 */
export const updating = () =>
  drawing(
    600,
    prop.shadow(194, 372, 130) +
      prop.sparkle(300, 46, 15) +
      prop.sparkle(446, 270, 12, '#a184ff') +
      mascot({ mouth: 'laugh', left: wave, right: [344, 238, 50], lean: -4, held: at(386, 180, prop.rocket, 16) }),
    [-8, -40, 466, 466],
  )

export const developer = () =>
  drawing(
    480,
    prop.shadow(200, 376, 150) +
      mascot({ eyes: 'happy', left: [108, 342, 70], right: [292, 342, -70], held: at(200, 336, prop.laptop, 0, 0.72) }),
  )

export const reseller = () => {
  // Each card is first turned upright and set 78 above 0, 0, then turned about that point by -22,
  // 5 or 32 degrees. The cards so spread from one pivot, which is held at 366, 306, right at the
  // hand.
  const fan = [pink, gold, accent]
    .map((colour, i) => at(0, 0, at(0, -78, prop.card(colour), -90), i * 27 - 22))
    .join('')
  return drawing(
    480,
    prop.shadow(194, 372, 130) +
      mascot({ eyes: 'wink', mouth: 'laugh', left: side, right: [366, 304, 10], held: at(366, 306, fan, 0, 0.9) }),
    [26, -20, 440, 440],
  )
}

// The mascot with something for the user

export const paying = () =>
  drawing(
    480,
    prop.sparkle(44, 118, 13) +
      prop.sparkle(352, 96, 10, '#a184ff') +
      prop.shadow(200, 372, 130) +
      mascot({
        eyes: 'happy',
        mouth: 'laugh',
        left: [142, 330, 60],
        right: [258, 330, -60],
        held: at(200, 334, prop.coin, 0, 1.7),
      }) +
      at(330, 30, prop.coin, 14, 0.9) +
      at(54, 52, prop.coin, -16, 0.7),
    [0, -16, 400, 400],
  )

export const giving = () =>
  drawing(
    480,
    prop.sparkle(60, 96, 13) +
      prop.sparkle(346, 120, 11, '#a184ff') +
      prop.shadow(200, 372, 130) +
      mascot({
        eyes: 'happy',
        mouth: 'laugh',
        left: [134, 334, 60],
        right: [266, 334, -60],
        held: at(200, 336, prop.gift, 0, 0.5),
      }),
  )

// When something is missing

const scene = (shapes: string) => drawing(600, prop.halo + prop.shadow(200, 350, 170) + shapes, [-10, 6, 420, 390])
/**
 * Shrinks a figure of 400 to 280, from x = 12 to 292, which leaves the right side for the broken
 * thing.
 */
const aside = (figure: string) => at(12, 94, figure, 0, 0.7)

/**
 * The cables begin outside the view and end 16 units inside the plug and the socket, which are
 * drawn later and cover the ends. Plug and socket leave a gap around x = 200, where the sparks
 * stand. If either moves, its cable must follow.
 */
export const unreachable = () =>
  scene(
    at(64, 54, mascot({ eyes: 'worried', mouth: 'sad', left: null, right: null }), 0, 0.68) +
      stroke('M-20 352C40 372 60 318 112 322', '#7388f5', 11) +
      stroke('M420 352C360 372 340 318 288 322', '#b3c3fb', 11) +
      at(142, 322, prop.plug) +
      at(258, 322, prop.socket) +
      stroke('M200 296V286M190 300L182 292M210 300L218 292', '#ffc247', 6),
  )

/**
 * The signal is joined to the phone before both are placed, so it tilts with the screen.
 */
export const offline = () =>
  scene(
    aside(mascot({ eyes: 'right', mouth: 'oh' })) +
      at(320, 238, prop.phone + at(0, 46, prop.signal('#fff'), 0, 0.62), 6) +
      at(372, 142, prop.cross),
  )

/**
 * Shelves scaled by 0.74 are about 47 high and stand 54 to 56 apart, so narrow gaps remain; only
 * the top one is tilted.
 */
export const fault = () =>
  scene(
    aside(mascot({ eyes: 'dizzy', mouth: 'sad', lean: -5 })) +
      at(322, 322, prop.shelf(pink), 0, 0.74) +
      at(322, 268, prop.shelf(pink), 0, 0.74) +
      at(328, 212, prop.shelf(pink), -9, 0.74) +
      at(374, 182, prop.cross, 0, 0.9),
  )

/**
 * The helmet is measured for the mascot's own coordinates, so it goes in as the hat and is scaled
 * along with it. The gear is drawn first and stands behind, the cone last and in front.
 */
export const maintenance = () =>
  scene(
    at(334, 132, prop.gear(sky), 10, 1.1) +
      at(
        50,
        86,
        mascot({ hat: prop.helmet, left: side, right: [352, 286, 20], held: at(364, 240, prop.wrench, 18, 1.2) }),
        0,
        0.72,
      ) +
      at(66, 306, prop.cone, 0, 0.8),
  )

/** It has run down: its key lies on the ground. */
export const stopped = () =>
  scene(
    at(318, 100, prop.moon, 0, 0.9) +
      prop.sparkle(256, 64, 9) +
      prop.sparkle(70, 116, 10) +
      prop.sparkle(352, 176, 7) +
      at(46, 86, mascot({ eyes: 'closed', mouth: 'small', hat: ' ' }), 0, 0.72) +
      at(306, 346, windUpKey, 46, 0.8),
  )

/**
 * Both halves of the box must share one position, with the mascot between them: the front, from y
 * = 256 down, then hides its lower part.
 */
export const empty = () =>
  scene(
    at(200, 256, prop.boxBack) +
      at(66, 56, mascot({ eyes: 'up', mouth: 'small', left: null, right: null }), 0, 0.67) +
      at(200, 256, prop.boxFront),
  )

export const present = () => drawing(360, at(200, 206, prop.gift, 0, 1.5))

// Stations of the network diagnosis

export const phone = () => drawing(240, at(200, 200, prop.phone + at(0, 46, prop.signal('#fff'), 0, 0.62), 0, 1.6))
/**
 * The scales even out the three stations: the phone's 224 by 1.6 is 358, the globe's 208 by 1.7 is
 * 354, and the server's 212 by 1.7 is 360.
 */
export const internet = () => drawing(240, at(200, 200, prop.globe, 0, 1.7))
export const server = () => drawing(240, at(200, 200, prop.server(), 0, 1.7))
