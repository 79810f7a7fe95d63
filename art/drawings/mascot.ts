import { accent, at, clay, gold, night, small, white } from './clay'

/** Where a hand is; the arm bends towards `elbow`. */
interface Arm { hand: [x: number, y: number], elbow: [x: number, y: number] }

const arms = {
  rest: { hand: [78, 292], elbow: [104, 276] },
  wave: { hand: [44, 196], elbow: [70, 262] },
  up: { hand: [62, 128], elbow: [56, 236] },
  front: { hand: [158, 296], elbow: [112, 312] },
  hip: { hand: [142, 300], elbow: [84, 300] },
  out: { hand: [52, 262], elbow: [92, 280] },
  eyes: { hand: [150, 176], elbow: [64, 262] },
} satisfies Record<string, Arm>

const glow = '#9fe8ff'
const line = (d: string) => `<path d="${d}" fill="none" stroke="${glow}" stroke-width="11" stroke-linecap="round" stroke-linejoin="round"/>`
const both = (eye: string) => at(158, 168, eye) + at(242, 168, eye)
const openEye = `<rect x="-11" y="-17" width="22" height="34" rx="11" fill="${glow}"/><circle cx="-3" cy="-8" r="4" fill="#fff"/>`

const eyes = {
  open: both(openEye),
  happy: both(line('M-14 7Q0 -16 14 7')),
  closed: both(line('M-14 -4Q0 10 14 -4')),
  wink: at(158, 168, openEye) + at(242, 168, line('M-14 7Q0 -16 14 7')),
  away: at(-14, -6, both(openEye)),
  sad: both(openEye),
}

const mouths = {
  smile: `<path d="M186 196Q200 210 214 196" fill="none" stroke="${glow}" stroke-width="7" stroke-linecap="round"/>`,
  laugh: `<path d="M184 192H216Q214 214 200 214T184 192Z" fill="${glow}" stroke="${glow}" stroke-width="4" stroke-linejoin="round"/>`,
  small: `<path d="M193 200Q200 205 207 200" fill="none" stroke="${glow}" stroke-width="7" stroke-linecap="round"/>`,
  frown: `<path d="M189 205Q200 194 211 205" fill="none" stroke="${glow}" stroke-width="7" stroke-linecap="round"/>`,
}

export interface Pose {
  eyes?: keyof typeof eyes
  mouth?: keyof typeof mouths
  /** The arm at the left or right of the picture. */
  left?: keyof typeof arms | Arm
  right?: keyof typeof arms | Arm
  /** Degrees that the head leans to the right. */
  lean?: number
  /** What stands behind the figure, between body and arms, and before everything. */
  behind?: string
  held?: string
  before?: string
}

function arm(which: keyof typeof arms | Arm) {
  const { hand: [x, y], elbow } = typeof which === 'string' ? arms[which] : which
  return small(`<path d="M146 268Q${elbow.join(' ')} ${x} ${y}" fill="none" stroke="#e4eaff" stroke-width="26" stroke-linecap="round"/>`)
    + small(`<circle cx="${x}" cy="${y}" r="20" fill="${accent}"/>`)
}

const key = small(`<path fill="${gold}" fill-rule="evenodd" d="M193 52h14v40h-14zM200 4a27 27 0 1 1 0 54a27 27 0 1 1 0 -54zM200 20a11 11 0 1 0 0 22a11 11 0 1 0 0 -22z"/>`)

const head = (pose: Pose) => `
${key}
${small(`<rect x="70" y="134" width="40" height="70" rx="20" fill="${accent}"/><rect x="290" y="134" width="40" height="70" rx="20" fill="${accent}"/>`)}
${clay(`<rect x="84" y="78" width="232" height="170" rx="82" fill="${white}"/>`)}
${small(`<rect x="112" y="116" width="176" height="106" rx="52" fill="${night}"/>`)}
<path d="M136 142Q146 128 170 126" fill="none" stroke="#fff" stroke-opacity=".25" stroke-width="8" stroke-linecap="round"/>
<ellipse cx="136" cy="194" rx="12" ry="7" fill="#ff7fb0" opacity=".7"/><ellipse cx="264" cy="194" rx="12" ry="7" fill="#ff7fb0" opacity=".7"/>
${eyes[pose.eyes ?? 'open']}${mouths[pose.mouth ?? 'smile']}`

const body = `
${small(`<ellipse cx="170" cy="356" rx="27" ry="17" fill="${accent}"/><ellipse cx="230" cy="356" rx="27" ry="17" fill="${accent}"/>`)}
${clay(`<path d="M200 232C250 232 268 268 268 306C268 342 240 354 200 354S132 342 132 306C132 268 150 232 200 232Z" fill="${white}"/>`)}
${small(`<circle cx="200" cy="300" r="25" fill="${accent}"/>`)}
<path d="M200 286a9 9 0 0 1 5 16.500l3 12h-16l3 -12a9 9 0 0 1 5 -16.500z" fill="#fff"/>`

/** The mascot in a pose, on a ground of 400 × 400. */
export function mascot(pose: Pose = {}) {
  const left = arm(pose.left ?? 'rest')
  const right = `<g transform="matrix(-1 0 0 1 400 0)">${arm(pose.right ?? 'rest')}</g>`
  return (pose.behind ?? '') + body + `<g transform="rotate(${pose.lean ?? 0} 200 240)">${head(pose)}</g>` + (pose.held ?? '') + left + right + (pose.before ?? '')
}
