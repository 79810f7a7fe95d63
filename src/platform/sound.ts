/**
 * Short sounds, mixed into whatever else the phone plays: Web Audio neither stops other apps' music nor shows up
 * among the media controls.
 */
let context: AudioContext | undefined
let playing = 0
const sounds = new Map<string, Promise<AudioBuffer>>()

async function load(context: AudioContext, path: string) {
  const file = await fetch(path)
  if (!file.ok) throw new Error(`No sound at ${path}`)
  return context.decodeAudioData(await file.arrayBuffer())
}

/** A browser keeps silent until the first tap, and a sound that comes long after its cause is worse than none. */
async function isAwake(context: AudioContext) {
  await Promise.race([context.resume(), new Promise(resolve => setTimeout(resolve, 300))])
  return context.state === 'running'
}

/** Plays a packaged sound from its start; one that can't be played is just not heard. */
export async function playSound(path: string, volume = 1) {
  playing++
  try {
    context ??= new AudioContext()
    const sound = sounds.get(path) ?? load(context, path)
    sounds.set(path, sound)
    const buffer = await sound
    if (!await isAwake(context)) return
    const source = new AudioBufferSourceNode(context, { buffer })
    source.connect(new GainNode(context, { gain: volume })).connect(context.destination)
    source.start()
    await new Promise(resolve => source.onended = resolve)
  }
  catch {
    sounds.delete(path)
  }
  finally {
    // A context that runs on keeps the phone's audio awake.
    if (!--playing) void context?.suspend()
  }
}
