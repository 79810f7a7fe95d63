import { accent, at, gold, large, medium, mint, pink, sky, small, stroke, white } from './clay.ts'

// Things that scenes are made of. Each stands around its own middle, unless it says otherwise.

/** A quiet ground for a whole scene, so that it holds together on light and on dark. */
export const halo =
  '<path fill="url(#halo)" d="M70 318C14 300 6 232 48 196C40 122 108 70 172 88C216 28 318 44 334 122C396 146 408 236 356 280C350 326 300 340 262 330H120C102 332 84 326 70 318Z"/>'
export const shadow = (x: number, y: number, width: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="${width}" ry="${width * 0.14}" fill="url(#shadow)"/>`

export const sparkle = (x: number, y: number, size: number, colour = '#ffc247') =>
  at(
    x,
    y,
    `<path fill="${colour}" d="M0 -10Q1.500 -1.500 10 0Q1.500 1.500 0 10Q-1.500 1.500 -10 0Q-1.500 -1.500 0 -10Z"/>`,
    0,
    size / 10,
  )

export const dot = (x: number, y: number, radius: number, colour: string) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${colour}"/>`

/** Points right. */
export const megaphone =
  medium(`<path fill="#ffb53d" d="M-44 8L-30 62Q-27 70 -18 68L-10 66Q-2 64 -5 56L-16 8Z"/>`) +
  medium(
    `<path fill="${gold}" d="M-66 -24H-26L46 -66Q60 -72 60 -56V56Q60 72 46 66L-26 24H-66Q-86 22 -86 0T-66 -24Z"/>`,
  ) +
  small(`<ellipse cx="58" rx="17" ry="66" fill="${white}"/>`) +
  '<ellipse cx="60" rx="9" ry="48" fill="#8f9be8"/>' +
  stroke('M92 -34L112 -46M98 0H122M92 34L112 46', '#8c9dff', 9)

/** Points up; the flame reaches down to y = 120. */
export const rocket =
  `<path fill="#ffb53d" d="M-24 62Q-30 92 0 126Q30 92 24 62Z"/><path fill="#fff1b8" d="M-12 62Q-14 82 0 100Q14 82 12 62Z"/>` +
  medium(`<path fill="${accent}" d="M-36 2Q-74 24 -66 74Q-48 54 -26 54ZM36 2Q74 24 66 74Q48 54 26 54Z"/>`) +
  medium(`<path fill="${white}" d="M0 -104C44 -70 50 -10 34 62Q0 72 -34 62C-50 -10 -44 -70 0 -104Z"/>`) +
  small(`<path fill="${pink}" d="M0 -104C20 -89 33 -67 38 -44Q0 -34 -38 -44C-33 -67 -20 -89 0 -104Z"/>`) +
  small(`<circle cy="-2" r="21" fill="${accent}"/>`) +
  '<circle cy="-2" r="12" fill="#c9f3ff"/>'

/** The lid's back is turned to us; it stands on y = 62. */
export const laptop =
  medium(`<rect x="-96" y="-66" width="192" height="124" rx="18" fill="${sky}"/>`) +
  stroke('M-26 -24L-48 -4L-26 16M26 -24L48 -4L26 16M9 -32L-9 24', '#fff', 11) +
  small(`<rect x="-116" y="50" width="232" height="16" rx="8" fill="#93a8f4"/>`)

/** A key with its ring at the top. */
export const key = small(
  stroke('M0 0V66M2 36H20M2 58H26', '#ffbd45', 14) +
    `<circle cy="-22" r="24" fill="none" stroke="${gold}" stroke-width="17"/>`,
)

/** A card key. */
export const card = (colour: string) =>
  small(`<rect x="-62" y="-42" width="124" height="84" rx="14" fill="${colour}"/>`) +
  `<circle cx="-32" cy="-12" r="10" fill="none" stroke="#fff" stroke-width="7"/>${stroke('M-20 -12H8M2 -12V-3', '#fff', 7)}` +
  `<g opacity=".6">${stroke('M-40 20H-6M12 20H38', '#fff', 7)}</g>`

export const coin =
  small(`<circle r="26" fill="${gold}"/>`) +
  '<circle r="16" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="5"/>'

export const phone =
  medium(`<rect x="-62" y="-112" width="124" height="224" rx="28" fill="${sky}"/>`) +
  `<rect x="-52" y="-102" width="104" height="204" rx="19" fill="${accent}"/><rect x="-16" y="-94" width="32" height="8" rx="4" fill="#1b1e48"/>`

/** The curves of a wireless signal over a dot; its foot is at 0, 0. */
export const signal = (colour: string) =>
  stroke('M-32 -38Q0 -66 32 -38M-58 -68Q0 -120 58 -68', colour, 19) + dot(0, -9, 14, colour)

export const globe =
  large(`<circle r="104" fill="${accent}"/>`) +
  `<g fill="none" stroke="#fff" stroke-opacity=".62" stroke-width="8"><ellipse rx="46" ry="100"/><path d="M-104 0H104M-89 -52Q0 -28 89 -52M-89 52Q0 28 89 52"/></g>`

/** One shelf of a server; the light tells how it feels. */
export const shelf = (light: string) =>
  medium(`<rect x="-96" y="-32" width="192" height="64" rx="20" fill="${white}"/>`) +
  small(dot(-66, 0, 10, light)) +
  stroke('M-34 0H-10M14 0H66', '#9aaaf2', 9)

export const server = (light = mint) => at(0, -74, shelf(light)) + at(0, 0, shelf(light)) + at(0, 74, shelf(light))

export const cross = small(`<circle r="30" fill="${pink}"/>`) + stroke('M-10 -10L10 10M10 -10L-10 10', '#fff', 8)

/** A wheel with eight teeth. */
export const gear = (colour: string) =>
  medium(
    `<path fill="${colour}" fill-rule="evenodd" d="M-42 0a42 42 0 1 0 84 0a42 42 0 1 0 -84 0M-17 0a17 17 0 1 1 34 0a17 17 0 1 1 -34 0"/>` +
      [0, 45, 90, 135]
        .map(
          turn =>
            `<path transform="rotate(${turn})" fill="${colour}" d="M-11 -38L-9 -56H9L11 -38ZM-11 38L-9 56H9L11 38Z" stroke="${colour}" stroke-width="5" stroke-linejoin="round"/>`,
        )
        .join(''),
  )

/** Its jaws point up. */
export const wrench = small(
  `<path fill="#a9b8ee" d="M-11 66V-14A31 31 0 0 1 -13 -68V-40L0 -31L13 -40V-68A31 31 0 0 1 11 -14V66Q11 77 0 77T-11 66Z"/>`,
)

export const cone =
  small(`<rect x="-44" y="44" width="88" height="16" rx="8" fill="#ff9436"/>`) +
  small(`<path fill="#ffa23e" d="M-11 -52Q-9 -60 0 -60T11 -52L34 46H-34Z"/>`) +
  '<path fill="#fff" d="M-17 -26H17L22 -4H-22ZM-27 18H27L32 38H-32Z" opacity=".92"/>'

/** Fits the mascot's head. */
export const helmet = at(
  188,
  136,
  medium(`<path fill="${gold}" d="M-84 0C-84 -50 -46 -78 0 -78S84 -50 84 0Z"/>`) +
    small(`<path fill="#ffc84f" d="M-15 -70Q-15 -88 0 -88T15 -70V-8H-15Z"/>`) +
    small(`<rect x="-104" y="-12" width="208" height="22" rx="11" fill="#ffb53d"/>`),
  -4,
)

export const moon = medium(`<path fill="${gold}" d="M14 -46A48 48 0 1 0 46 18A40 40 0 0 1 14 -46Z"/>`)

/** A gift box of separate pieces: its gaps keep it readable as a mere shape. */
export const gift =
  medium(`<path fill="${accent}" d="M-96 -13H-22V100H-72Q-96 100 -96 76ZM22 -13H96V76Q96 100 72 100H22Z"/>`) +
  medium(
    `<path fill="${accent}" d="M-92 -70H-22V-22H-92Q-108 -22 -108 -38V-54Q-108 -70 -92 -70ZM22 -70H92Q108 -70 108 -54V-38Q108 -22 92 -22H22Z"/>`,
  ) +
  small(`<path fill="${gold}" d="M-14 -70H14V100H-14Z"/>`) +
  small(
    `<g fill="none" stroke="${gold}" stroke-width="20" stroke-linejoin="round"><path d="M-4 -84C-20 -124 -68 -124 -66 -98C-64 -82 -30 -82 -4 -84ZM4 -84C20 -124 68 -124 66 -98C64 -82 30 -82 4 -84Z"/></g>`,
  )

/** An open box, seen from the front: what is inside stands between its two halves. Its upper edge is y = 0. */
export const boxBack = '<path fill="#7f92e6" d="M-112 0L-92 -34H92L112 0V20H-112Z"/>'
export const boxFront =
  medium(`<path fill="${sky}" d="M-112 0H112V78Q112 96 94 96H-94Q-112 96 -112 78Z"/>`) +
  small(
    '<path fill="#dfe8ff" d="M-112 0H-4L-20 34Q-22 38 -28 38H-138Q-146 38 -142 32ZM112 0H4L20 34Q22 38 28 38H138Q146 38 142 32Z"/>',
  )

/** A plug that points right, and a socket that it fits. The cables leave at x = -46 and x = 46. */
export const plug =
  small(stroke('M20 -13H40M20 13H40', '#ffbd45', 9)) +
  medium(`<path fill="${accent}" d="M-18 -30H12Q24 -30 24 -18V18Q24 30 12 30H-18Q-44 26 -46 0Q-44 -26 -18 -30Z"/>`)
export const socket =
  medium(`<path fill="${sky}" d="M18 -30H-12Q-24 -30 -24 -18V18Q-24 30 -12 30H18Q44 26 46 0Q44 -26 18 -30Z"/>`) +
  stroke('M-14 -13H-4M-14 13H-4', '#5a6ad0', 9)

const confettiColours = ['#ffc247', '#ff7fb0', '#5fe0b8', '#6aa8ff', '#a184ff']
const confettiPlaces = [
  [30, 60, 20],
  [70, 22, 70],
  [116, 54, -30],
  [150, 12, 40],
  [236, 14, -50],
  [286, 50, 15],
  [326, 18, 60],
  [372, 62, -20],
  [18, 132, 50],
  [384, 138, 30],
  [52, 186, -60],
  [350, 190, 75],
] as const

export const confetti = confettiPlaces
  .map(([x, y, turn], i) => {
    const colour = confettiColours[i % confettiColours.length] ?? ''
    return at(
      x,
      y,
      i % 3 === 0
        ? stroke('M-10 4Q-4 -8 2 0T12 -4', colour, 6)
        : i % 3 === 1
          ? `<rect x="-5" y="-8" width="10" height="16" rx="3" fill="${colour}"/>`
          : dot(0, 0, 6, colour),
      turn,
    )
  })
  .join('')
