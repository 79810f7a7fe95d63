import { clamp } from '../src/platform/clamp.ts'

/** The frequency of a note that lies so many semitones above the middle A. */
const pitch = (semitones: number) => 440 * 2 ** (semitones / 12)
const sine = (cycles: number) => Math.sin(2 * Math.PI * cycles)

/** A WAV file of 16-bit mono; the samples lie between -1 and 1. */
function wav(samples: Float32Array, rate: number) {
  const view = new DataView(new ArrayBuffer(44 + samples.length * 2))
  const text = (at: number, letters: string) =>
    [...letters].forEach((letter, i) => view.setUint8(at + i, letter.charCodeAt(0)))
  text(0, 'RIFF')
  view.setUint32(4, 36 + samples.length * 2, true)
  text(8, 'WAVEfmt ')
  view.setUint32(16, 16, true)
  view.setUint16(20, 1, true)
  view.setUint16(22, 1, true)
  view.setUint32(24, rate, true)
  view.setUint32(28, rate * 2, true)
  view.setUint16(32, 2, true)
  view.setUint16(34, 16, true)
  text(36, 'data')
  view.setUint32(40, samples.length * 2, true)
  samples.forEach((sample, i) => view.setInt16(44 + i * 2, clamp(sample, -1, 1) * 32767, true))
  return new Uint8Array(view.buffer)
}

const rate = 22050

/** A short sound that fades out at its end, so that it does not click. */
function sound(seconds: number, at: (time: number) => number) {
  return () =>
    wav(
      Float32Array.from(
        { length: Math.round(seconds * rate) },
        (_, i) => at(i / rate) * Math.min(1, (seconds - i / rate) / 0.01),
      ),
      rate,
    )
}

/** A tone that begins softly within `attack` seconds and gliding from one frequency towards another dies away. */
function tap(time: number, from: number, to: number, decay: number, attack = 0.002) {
  if (time < 0) return 0
  const glide = 0.05
  return (
    sine(to * time + (from - to) * glide * (1 - Math.exp(-time / glide))) *
    Math.exp(-time * decay) *
    Math.min(1, time / attack)
  )
}

/** A struck bell, whose higher partials die away first. */
function bell(time: number, frequency: number, decay: number) {
  if (time < 0) return 0
  let sum = 0
  for (let i = 0; i < 3; i++)
    sum += (sine(time * frequency * (i + 1) * (1 + i * 0.002)) * Math.exp(-time * decay * (1 + i * 1.8))) / (1 + i * 3)
  return sum * Math.min(1, time / 0.004)
}

export const sounds: Record<string, () => Uint8Array> = {
  '/static/res/tz.wav': sound(0.9, time => 0.36 * (bell(time, pitch(7), 6) + bell(time - 0.14, pitch(12), 5))),
  '/static/res/ui-sound-crisp.wav': sound(0.05, time => 0.5 * tap(time, 1500, 900, 110, 0.001)),
  '/static/res/ui-sound-soft.wav': sound(0.11, time => 0.6 * tap(time, 360, 180, 42, 0.004)),
  '/static/res/ui-sound-electronic.wav': sound(
    0.1,
    time => 0.4 * (tap(time, 660, 660, 75) + tap(time - 0.04, 990, 990, 70)),
  ),
}

/** A scale of five notes and chords that it sounds well over, in semitones above the key. */
const moods = [
  {
    scale: [0, 2, 4, 7, 9],
    chords: [
      [0, 4, 7],
      [-3, 0, 4],
      [-7, -3, 0],
      [-5, 0, 2],
    ],
  },
  {
    scale: [0, 2, 4, 7, 9],
    chords: [
      [0, 4, 11],
      [-3, 0, 7],
      [-7, -3, 4],
      [-7, 0, 2],
    ],
  },
  {
    scale: [0, 3, 5, 7, 10],
    chords: [
      [0, 3, 7],
      [-4, 0, 3],
      [-9, -5, -2],
      [-2, 3, 5],
    ],
  },
  {
    scale: [0, 3, 5, 7, 10],
    chords: [
      [0, 3, 10],
      [-7, -4, 3],
      [-4, 0, 7],
      [-5, 0, 2],
    ],
  },
]

/** Eighths of two bars on which a phrase has notes. */
const rhythms = [
  [0, 3, 4, 6, 8, 11, 12],
  [0, 2, 3, 6, 8, 10, 14],
  [0, 4, 6, 7, 8, 12],
  [2, 4, 6, 8, 11, 14],
]

/** A calm tune of eight bars, 20 to 29 seconds long, that begins anew without a seam. The same seed gives the same tune. */
export function tune(seed: number) {
  const random = dice(seed)
  const pick = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)] as T
  const { scale, chords } = pick(moods)
  const key = -9 + Math.floor(random() * 9)
  const eighth = 30 / (66 + Math.floor(random() * 30))
  const rate = 16000
  const samples = new Float32Array(Math.round(64 * eighth * rate))

  /** What sounds beyond the end goes on at the beginning. */
  function add(eighths: number, seconds: number, voice: (time: number) => number, echoes: number[] = []) {
    const note = Float32Array.from({ length: Math.round(seconds * rate) }, (_, i) => voice(i / rate))
    for (const [echo, volume] of [1, ...echoes].entries()) {
      const start = Math.round((eighths + echo * 3) * eighth * rate)
      note.forEach((sample, i) => {
        const at = (start + i) % samples.length
        samples[at] = (samples[at] ?? 0) + sample * volume
      })
    }
  }

  for (let bar = 0; bar < 8; bar++) {
    const chord = chords[bar % 4] ?? []
    const length = 8 * eighth
    const swell = (time: number) => Math.min(1, time / 0.7, (length + 0.7 - time) / 0.7)
    for (const note of chord) {
      const frequency = pitch(key + note)
      add(
        bar * 8,
        length + 0.7,
        time => 0.07 * swell(time) * (sine(time * frequency * 0.998) + sine(time * frequency * 1.002)),
      )
    }
    const root = pitch(key + (chord[0] ?? 0) - 12)
    for (const beat of [0, 5])
      add(bar * 8 + beat, 1.4, time => 0.2 * Math.min(1, time / 0.02) * sine(time * root) * Math.exp(-time * 2.6))
  }

  // Two phrases in turn; the tune comes to rest on the top of its last chord.
  const phrases = [0, 1].map(() => {
    let step = 3 + Math.floor(random() * 4)
    return pick(rhythms).map(at => ({ at, step: (step = clamp(step + pick([-2, -1, -1, 0, 1, 1, 2]), 0, 7)) }))
  })
  for (let part = 0; part < 4; part++) {
    const phrase = phrases[part % 2] ?? []
    phrase.forEach(({ at, step }, i) => {
      const rest = part === 3 && i === phrase.length - 1
      const note = rest ? (chords[3]?.[2] ?? 0) + 12 : (scale[step % 5] ?? 0) + 12 * Math.floor(step / 5)
      const frequency = pitch(key + note)
      add(part * 16 + at, 1.6, time => 0.2 * bell(time, frequency, 2.8), [0.35, 0.14])
    })
  }

  const peak = samples.reduce((peak, sample) => Math.max(peak, Math.abs(sample)), 0)
  return wav(
    samples.map(sample => (sample * 0.7) / peak),
    rate,
  )
}

/** Numbers between 0 and 1 that depend on the seed alone. */
function dice(seed: number) {
  let state = (seed * 2654435761) >>> 0
  return () => {
    state = (state + 0x6d2b79f5) >>> 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
}
