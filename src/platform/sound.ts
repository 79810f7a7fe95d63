import { pause } from './pause'

/**
 * Short sounds, mixed into whatever else the phone plays: Web Audio neither stops other apps' music nor shows up
 * among the media controls.
 */
let context: AudioContext | undefined
const sounds = new Map<string, Promise<AudioBuffer>>()

/** A sound that would start later than this is dropped. */
const LATE_MS = 300
/** A running context drains the battery, but resuming it is slow: suspend only after this much silence. */
const REST_MS = 10_000
let resting: ReturnType<typeof setTimeout> | undefined

async function load(context: AudioContext, path: string) {
  const file = await fetch(path)
  // iOS hands out the app's own sounds with status 0.
  if (!file.ok && file.status !== 0) throw new Error(`No sound at ${path}`)
  return context.decodeAudioData(await file.arrayBuffer())
}

function wake(context: AudioContext) {
  clearTimeout(resting)
  resting = setTimeout(() => context.suspend(), REST_MS)
  return context.resume()
}

/** Creating the context takes 100 ms on a slow phone, so do it before the first tap. */
export function prepareSound() {
  if (context || !('AudioContext' in window)) return
  context = new AudioContext()
  // Some browsers start it running; suspend it until a sound is played.
  void context.suspend()
}

/** Plays a bundled sound; failures are silent. */
export async function playSound(path: string, volume = 1) {
  try {
    context ??= new AudioContext()
    // Resume before any await: some browsers allow it only within the tap itself.
    const awake = wake(context)
    const sound = sounds.get(path) ?? load(context, path)
    sounds.set(path, sound)
    const inTime = await Promise.race([Promise.all([sound, awake]), pause(LATE_MS)])
    if (!inTime) return
    const source = new AudioBufferSourceNode(context, { buffer: inTime[0] })
    source.connect(new GainNode(context, { gain: volume })).connect(context.destination)
    source.start()
  } catch {
    sounds.delete(path)
    playWithPlatformAudio(path, volume)
  }
}

/** Fallback for a phone whose Web Audio fails. */
function playWithPlatformAudio(path: string, volume: number) {
  Object.assign(new Audio(path), { volume })
    .play()
    .catch(() => {})
}
