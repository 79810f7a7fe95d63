type Wave = (phase: number) => number

const sine: Wave = phase => Math.sin(2 * Math.PI * phase)
const pitch = (semitones: number) => 440 * 2 ** (semitones / 12)

/** 16-bit mono, with the samples between -1 and 1. */
function wav(samples: Float32Array, rate: number) {
  const view = new DataView(new ArrayBuffer(44 + samples.length * 2))
  const word = (at: number, text: string) => [...text].forEach((letter, i) => view.setUint8(at + i, letter.charCodeAt(0)))
  word(0, 'RIFF')
  view.setUint32(4, 36 + samples.length * 2, true)
  word(8, 'WAVEfmt ')
  view.setUint32(16, 16, true)
  view.setUint16(20, 1, true)
  view.setUint16(22, 1, true)
  view.setUint32(24, rate, true)
  view.setUint32(28, rate * 2, true)
  view.setUint16(32, 2, true)
  view.setUint16(34, 16, true)
  word(36, 'data')
  view.setUint32(40, samples.length * 2, true)
  samples.forEach((sample, i) => view.setInt16(44 + i * 2, Math.max(-1, Math.min(1, sample)) * 32767, true))
  return new Uint8Array(view.buffer)
}

/** Seconds into samples; the first and last milliseconds fade, so that nothing clicks. */
function sound(seconds: number, rate: number, at: (time: number) => number) {
  const samples = new Float32Array(Math.round(seconds * rate))
  const fade = 0.002
  for (let i = 0; i < samples.length; i++) {
    const time = i / rate
    samples[i] = at(time) * Math.min(1, time / fade, (seconds - time) / (fade * 4))
  }
  return wav(samples, rate)
}

/** A struck bell: the higher partials die away first. */
function bell(time: number, frequency: number, length: number) {
  if (time < 0) return 0
  return [1, 2, 3.01, 4.2].reduce((sum, partial, i) =>
    sum + sine(time * frequency * partial) * Math.exp(-time * (4 + i * 7) / length) / (1 + i * 2.4), 0)
}

const chime = () => sound(0.9, 22050, time => 0.34 * (bell(time, pitch(7), 1) + bell(time - 0.13, pitch(12), 1.2)))
const crisp = () => sound(0.05, 22050, time => 0.42 * sine(time * 1500 - time * time * 6000) * Math.exp(-time * 110))
const soft = () => sound(0.11, 22050, time => 0.5 * sine(time * 330 - time * time * 700) * Math.exp(-time * 45))
const electronic = () => sound(0.1, 22050, time => 0.3 * sine(time * (time < 0.035 ? 660 : 990) + 0.25 * sine(time * 330)) * Math.exp(-(time % 0.035) * 40))

export const sounds: Record<string, () => Uint8Array> = {
  '/static/res/tz.wav': chime,
  '/static/res/ui-sound-crisp.wav': crisp,
  '/static/res/ui-sound-soft.wav': soft,
  '/static/res/ui-sound-electronic.wav': electronic,
}
