/*
 * Draws round frames as SVG strings of 200 × 200, with 0, 0 in the middle. The exports build their
 * ornaments and join them with `ring`: what comes before the ring is covered by it, what comes
 * after lies over it. Whatever passes 100 to a side, up or down is cut off.
 */
import { at, drawing, gold, pink, stroke, white } from './clay.ts'
import { dot, sparkle } from './props.ts'

// Avatar frames, around a picture of radius 75. Browsers draw them as they are, so they do without the clay's slow shading.

const frame = (shapes: string) => drawing(200, shapes, [-100, -100, 200, 200])

/**
 * Spreads the colours evenly: three give stops at 0, 0.5 and 1. It takes at least two, as one
 * would divide 0 by 0. The band, 7 wide at radius 77, covers 73.5 to 80.5 and so overlaps the
 * picture's edge at 75.
 */
function ring(...colours: string[]) {
  const stops = colours
    .map((colour, i) => `<stop offset="${i / (colours.length - 1)}" stop-color="${colour}"/>`)
    .join('')
  return (
    `<linearGradient id="ring" x2="1" y2="1">${stops}</linearGradient><circle r="77" fill="none" stroke="url(#ring)" stroke-width="7"/>` +
    '<circle r="74" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="1.200"/>'
  )
}

/** On the ring, so many degrees clockwise from its top. */
const onRing = (degrees: number, shapes: string, radius = 78) => at(0, 0, at(0, -radius, shapes), degrees)
/**
 * Adds the mirror image at x = 0, so callers give the right half alone.
 */
const mirrored = (shapes: string) => `${shapes}<g transform="scale(-1 1)">${shapes}</g>`

/**
 * Arcs and dots share the radius 89: at 5 degrees a dot sits at 7.8, -88.7, on the arc's end at 8,
 * -89.
 */
export const orbit = () =>
  frame(
    ring('#6fe0ff', '#5b7cff', '#c07bff') +
      stroke('M-89 8A89 89 0 0 1 8 -89', '#7fb2ff', 2) +
      stroke('M89 -8A89 89 0 0 1 -8 89', '#b08cff', 2) +
      onRing(5, dot(0, 0, 4, '#6fe0ff'), 89) +
      onRing(185, dot(0, 0, 4, '#ff8fc0'), 89) +
      at(
        -57,
        57,
        `<circle r="14" fill="${gold}"/>${stroke('M-13 -4C-34 3 -14 11 2 9S33 -3 13 -5', '#ff8a5c', 3)}`,
        -20,
      ) +
      sparkle(58, -57, 20, '#ffc247') +
      sparkle(58, -57, 9, '#fff6d6') +
      sparkle(80, -36, 8, '#a184ff'),
  )

export const laurel = () => {
  const leaf = `<path fill="${gold}" stroke="#e8921c" stroke-width=".8" d="M0 0C-8 -7 -7 -18 0 -25C7 -18 8 -7 0 0Z"/>`
  // Climbs the right side in steps of 18 degrees and leaves the last 60 open at the top. A turn of
  // -90 would lay a leaf along the ring, so -48 leans it outwards and -102 slightly inwards.
  const branch = [168, 150, 132, 114, 96, 78, 60]
    .map(turn => onRing(turn, at(0, 0, leaf, -48) + at(0, 0, leaf, -102, 0.8), 80))
    .join('')
  return frame(
    ring('#ffe9a3', '#f5b335', '#ffd970') +
      mirrored(branch) +
      at(
        0,
        80,
        `<path fill="${pink}" stroke="#ffd970" stroke-width="3" stroke-linejoin="round" d="M0 -14L12 0L0 14L-12 0Z"/>`,
      ),
  )
}

export const blossom = () => {
  const petal = `<path fill="${pink}" stroke="#fff" stroke-width=".8" d="M0 0C-11 -7 -10 -18 -3 -21L0 -17L3 -21C10 -18 11 -7 0 0Z"/>`
  const flower = [0, 72, 144, 216, 288].map(turn => at(0, 0, petal, turn)).join('') + dot(0, 0, 4.5, '#fff1b8')
  // Pairs of turn and size. The second cluster is centred on 132, which is -48 + 180, so the two
  // face each other across the picture.
  const flowers = (
    [
      [-48, 1.05],
      [-24, 0.6],
      [-70, 0.5],
      [132, 1.15],
      [160, 0.7],
      [108, 0.5],
    ] as const
  ).map(([turn, size]) => onRing(turn, at(0, 0, flower, 0, size)))
  return frame(
    ring('#ffd3e4', '#ff9cc2', '#ffe0c7') +
      flowers.join('') +
      at(74, -44, petal, 50, 0.55) +
      at(-76, 52, petal, -120, 0.5),
  )
}

export const cloud = () => {
  const puff = `<path fill="${white}" stroke="#a9bcff" stroke-width="1.500" d="M-24 14A12 12 0 0 1 -22 -10A17 17 0 0 1 10 -13A11 11 0 0 1 24 -5A10 10 0 0 1 23 14Z"/>`
  const rainbow = ['#ff8fb5', '#ffd25e', '#62dfbb'].map((colour, i) =>
    onRing(0, stroke(`M${-92 + i * 5} 0A${92 - i * 5} ${92 - i * 5} 0 0 1 0 ${-92 + i * 5}`, colour, 5), 0),
  )
  return frame(
    ring('#bfe0ff', '#86a8ff', '#c9b6ff') +
      rainbow.join('') +
      at(-77, 6, puff, 0, 0.62) +
      at(6, -83, puff, 0, 0.66) +
      at(14, 78, puff, 0, 0.75) +
      at(52, 62, puff, 0, 1.1) +
      sparkle(74, -52, 10),
  )
}

export const cat = () => {
  const ear =
    '<path fill="#ffab52" d="M-23 6Q-15 -27 -3 -33Q1 -35 4 -32Q17 -20 23 6Q0 -2 -23 6Z"/><path fill="#ffd0d8" d="M-11 -2Q-7 -18 0 -23Q8 -15 11 -2Q0 -5 -11 -2Z"/>'
  const paw = `<ellipse rx="15" ry="13" fill="#fff3e0" stroke="#ffab52" stroke-width="2"/><ellipse cy="4" rx="6" ry="4.500" fill="#ff9db4"/>${[-7, 0, 7].map(x => dot(x, x ? -3 : -6, 2.6, '#ff9db4')).join('')}`
  // The ring covers the feet of the ears. Their tips are about 113 from the middle and fit because
  // 38 degrees puts them near 70, -89.
  return frame(
    mirrored(onRing(38, ear)) +
      ring('#ffc27a', '#ff9a3d', '#ffcf8f') +
      mirrored(stroke('M72 8L96 2M72 19L95 22', '#e98a2e', 3) + at(36, 72, paw, -14)),
  )
}

export const crown = () => {
  // Filled from the gradient that `ring` defines, so a feather needs `ring` in the same SVG.
  const feather =
    '<path fill="url(#ring)" stroke="#fff" stroke-opacity=".6" d="M0 4C14 0 22 -14 21 -32C8 -24 -2 -12 0 4Z"/>'
  const wing = (
    [
      [76, 8, -8],
      [71, 30, 8],
      [60, 50, 26],
      [44, 66, 46],
    ] as const
  )
    .map(([x, y, turn]) => at(x, y, feather, turn))
    .join('')
  const top =
    `<path fill="${gold}" stroke="#e8921c" stroke-linejoin="round" d="M-22 12L-28 -12L-12 -2L0 -18L12 -2L28 -12L22 12Q0 7 -22 12Z"/>` +
    mirrored(dot(28, -12, 3.5, '#ffe9a3')) +
    dot(0, -17, 3.5, '#ffe9a3') +
    dot(0, 2, 4, '#ff5c8a')
  // The uppermost ball ends at -79 - 17 - 3.5 = -99.5, so a higher or larger crown would lose its
  // tip.
  return frame(mirrored(wing) + ring('#ffd970', '#a86bff', '#6a5cff') + at(0, -79, top) + sparkle(0, 79, 15))
}
