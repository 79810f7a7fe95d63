/*
 * Draws SVG pictures as strings: a mountain landscape made from a seed, and a captcha code with
 * noise around it. Both build their parts from random draws and hand the body to `svg`. The
 * landscape makes its own generator from the seed, while the code uses the one it is given.
 * Because the draws come from one sequence, their order is part of the result.
 */
import { seeded } from '../world'

type Random = ReturnType<typeof seeded>

/**
 * The body is drawn in viewBox units and shown three times as large, so 340 by 200 becomes 1020 by
 * 600.
 */
const svg = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width * 3}" height="${height * 3}">${body}</svg>`
/**
 * One decimal is enough for the drawing and keeps the path strings short.
 */
const round = (value: number) => Math.round(value * 10) / 10

/** Sky from top to horizon, the mountains far away and near, and what shines above them. */
const TIMES_OF_DAY: { sky: [string, string, string]; far: string; near: string; light: string }[] = [
  { sky: ['#5b6fd8', '#f3a6b4', '#ffdcb0'], far: '#a98fc4', near: '#2c2f5e', light: '#fff1cf' },
  { sky: ['#3f8fe0', '#9fd3f5', '#eaf7f4'], far: '#8fbcd0', near: '#1f5b56', light: '#ffffff' },
  { sky: ['#2b2a63', '#b2527e', '#ffab73'], far: '#95507f', near: '#241d45', light: '#ffe0a3' },
  { sky: ['#101a44', '#2a4b86', '#6fa3b8'], far: '#4b7398', near: '#0b1a36', light: '#f3f6ff' },
]

/**
 * Blends two colours channel by channel; both must be written as #rrggbb. A share of 0 gives
 * `from`, 1 gives `to`, and half of the way from #000000 to #ffffff is 127.5, rounded to 128,
 * hence #808080.
 */
function mix(from: string, to: string, share: number) {
  const channel = (colour: string, at: number) => Number.parseInt(colour.slice(at, at + 2), 16)
  return `#${[1, 3, 5]
    .map(at =>
      Math.round(channel(from, at) * (1 - share) + channel(to, at) * share)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`
}

/** A ridge from the left edge to the right one: every gap is halved and its middle moved, less each time. */
function ridge(random: Random, height: number, rough: number) {
  let line = [height + random.between(-10, 10), height + random.between(-10, 10)]
  // Six rounds turn 2 points into 3, 5, 9, 17, 33 and finally 65. The swing shrinks from, say, 40
  // to 20.8 and then about 10.8, so the early rounds set the peaks and the late ones add
  // roughness.
  for (let step = 0, swing = rough; step < 6; step++, swing *= 0.52) {
    line = line.flatMap((y, index) => {
      const next = line[index + 1]
      // The last point has no neighbour to its right and stays alone; the others bring the moved
      // middle along.
      return next === undefined ? [y] : [y, (y + next) / 2 + (random.next() - 0.5) * 2 * swing]
    })
  }
  // Spreads the points evenly over the full width of 340, so 65 points lie 5.3125 apart.
  return line.map((y, index) => ({ x: (index * 340) / (line.length - 1), y }))
}

/**
 * Closes the ridge along the bottom edge, from the lower left corner to the lower right, so that
 * it can be filled. The points must run from left to right.
 */
const area = (line: { x: number; y: number }[]) =>
  `M0 200${line.map(({ x, y }) => `L${round(x)} ${round(y)}`).join('')}L340 200Z`

/**
 * `y` is the foot and the tip lies `size` above it. The steps after the first are relative and
 * mirror each other: two branches down the right side, the base, then back up the left. A size of
 * 10 gives a base 6.4 wide.
 */
const fir = (x: number, y: number, size: number) =>
  `M${round(x)} ${round(y - size)}l${round(size * 0.2)} ${round(size * 0.42)}h${round(-size * 0.08)}l${round(size * 0.2)} ${round(size * 0.58)}h${round(-size * 0.64)}l${round(size * 0.2)} ${round(-size * 0.58)}h${round(-size * 0.08)}Z`

/** Mountains behind mountains, in the frame's shape. The same seed gives the same picture. */
export function landscape(seed: string) {
  // Hashes the seed into a 32-bit integer, starting from 7: "a" gives 7 * 31 + 97 = 314.
  // `Math.imul` and `| 0` keep long seeds within 32 bits. Adding, removing or moving a draw below
  // changes the pictures of existing seeds.
  const random = seeded([...seed].reduce((sum, letter) => (Math.imul(sum, 31) + letter.charCodeAt(0)) | 0, 7))
  const { sky, far, near, light } = random.pick(TIMES_OF_DAY)
  const sun = { x: random.between(60, 280), y: random.between(34, 72), r: random.between(11, 17) }
  // The three colours sit at 0, 0.34 and 0.68; below that the horizon colour simply continues.
  const stops = sky.map((colour, index) => `<stop offset="${index * 0.34}" stop-color="${colour}"/>`).join('')
  const clouds = Array.from({ length: 7 }, () => {
    const [x, y, width] = [random.between(-20, 320), random.between(12, 84), random.between(34, 90)]
    // A cloud is two round-ended strokes, the lower one half as long and set in by a fifth: at x
    // 100 and width 50 they run from 100 to 150 and from 110 to 135.
    return `<path d="M${x} ${y}h${width}M${x + width * 0.2} ${y + 5}h${width * 0.5}"/>`
  }).join('')
  // Painted from far to near, so later ridges cover earlier ones. From depth 0 to 4 the base
  // height goes from 80 to 180, the roughness falls from 40 to 16, and the colour moves from `far`
  // to `near`.
  const layers = Array.from({ length: 5 }, (_, depth) => {
    const share = depth / 4
    const line = ridge(random, 80 + depth * 25, 40 - depth * 6)
    const colour = mix(far, near, share)
    // Mist rises from the valleys.
    const mist = `<linearGradient id="m${depth}" x2="0" y2="1"><stop stop-color="${colour}"/><stop offset="1" stop-color="${mix(colour, sky[2], 0.5 - share * 0.5)}"/></linearGradient>`
    // The farthest ridge has no trees. On the others the size factor grows from 0.55 to 1.3, and
    // the foot is sunk by 5 so that no gap shows above the slope.
    const trees = depth
      ? line
          .filter(() => random.next() < 0.8)
          .map(({ x, y }) => fir(x + random.between(-2, 2), y + 5, random.between(8, 13) * (0.3 + share)))
          .join('')
      : ''
    // The trees join the ridge's own path and so share its gradient. The id carries the depth, or
    // the layers would all refer to one gradient.
    return `${mist}<path d="${area(line)}${trees}" fill="url(#m${depth})"/>`
  }).join('')
  return svg(
    340,
    200,
    `<defs><linearGradient id="s" x2="0" y2="1">${stops}</linearGradient><radialGradient id="g"><stop stop-color="${light}" stop-opacity=".75"/><stop offset="1" stop-color="${light}" stop-opacity="0"/></radialGradient></defs>
<path fill="url(#s)" d="M0 0h340v200H0z"/><circle cx="${sun.x}" cy="${sun.y}" r="${sun.r * 5}" fill="url(#g)"/><circle cx="${sun.x}" cy="${sun.y}" r="${sun.r}" fill="${light}"/>
<g stroke="${light}" stroke-width="4" stroke-linecap="round" opacity=".34">${clouds}</g>${layers}`,
  )
}

/** A few letters that a person reads and a simple program doesn't. */
export function writtenCode(text: string, random: Random) {
  // Centres the row for any length: four letters give a step of about 21.7, with the first at 17.4
  // and the last at 82.6, equally far from the edges.
  const step = 100 / (text.length + 0.6)
  const letters = [...text]
    .map((letter, index) => {
      const x = round((index + 0.8) * step)
      const y = random.between(26, 31)
      // The letter turns around a point 8 above its baseline, near its middle, so tilting doesn't
      // push it far aside. It goes into the markup unescaped, so the text mustn't contain < or &.
      return `<text x="${x}" y="${y}" font-size="${random.between(22, 28)}" fill="${random.pick(['#3b55d9', '#7a3fd0', '#c23b6b', '#0c7f86'])}" transform="rotate(${random.between(-20, 20)} ${x} ${y - 8})">${letter}</text>`
    })
    .join('')
  const scratches = Array.from(
    { length: 5 },
    () =>
      `<path d="M${random.between(-5, 20)} ${random.between(4, 36)}Q${random.between(30, 70)} ${random.between(-10, 50)} ${random.between(80, 105)} ${random.between(4, 36)}" stroke="${random.pick(['#8ea2ff', '#c9a2ff', '#ff9dbb', '#7fd0cf'])}"/>`,
  ).join('')
  const dots = Array.from(
    { length: 36 },
    () => `<circle cx="${random.between(1, 99)}" cy="${random.between(1, 39)}" r="${random.pick([0.5, 0.8, 1.1])}"/>`,
  ).join('')
  // Dots and scratches come before the letters, and SVG paints in that order, so the noise lies
  // behind the text.
  return svg(
    100,
    40,
    `<path fill="#eef1fd" d="M0 0h100v40H0z"/><g fill="#93a0d8">${dots}</g><g fill="none" stroke-width="1.1">${scratches}</g><g font-family="Georgia, 'Noto Serif', serif" font-weight="700" text-anchor="middle">${letters}</g>`,
  )
}
