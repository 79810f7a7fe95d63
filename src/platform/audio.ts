interface PlayerEvents {
  /** It really sounds, or it fell silent without being told to: the system may stop it, or not let it start. */
  onChange: (playing: boolean) => void
  onEnd: () => void
  /** `lost` when the network broke off, which says nothing about the file. */
  onError: (error: unknown, lost: boolean) => void
}

/** Plays long sounds as they arrive, one at a time, also while the app is in the background. */
export class StreamPlayer {
  private readonly audio = new Audio()
  private state: 'idle' | 'wanted' | 'refused' = 'idle'

  constructor(private readonly events: PlayerEvents) {
    const { audio } = this
    // Nothing is fetched for a sound that may not start yet.
    audio.preload = 'none'
    audio.onplaying = () => events.onChange(true)
    audio.onpause = () => {
      if (this.state === 'wanted' && audio.paused && !audio.ended) events.onChange(false)
    }
    audio.onended = () => events.onEnd()
    audio.onerror = () => {
      // The error of a replaced file is gone by now.
      if (audio.error) events.onError(audio.error.message || `code ${audio.error.code}`, audio.error.code === audio.error.MEDIA_ERR_NETWORK || !navigator.onLine)
    }
    // Browsers keep silent until the user has tapped. What he tapped goes first: it may be the switch that turns the sound off.
    addEventListener('click', () => setTimeout(() => {
      if (this.state === 'refused') this.play()
    }), { capture: true })
  }

  /** From 0 to 1. */
  set volume(volume: number) {
    this.audio.volume = volume
  }

  load(url: string) {
    this.release()
    this.audio.src = url
  }

  play() {
    this.state = 'wanted'
    this.audio.play().catch((error: Error) => {
      // Other ends of a start are a pause, another file, or an error that is told by itself.
      if (error.name !== 'NotAllowedError' || this.state !== 'wanted') return
      this.state = 'refused'
      this.events.onChange(false)
    })
  }

  pause() {
    this.state = 'idle'
    this.audio.pause()
  }

  /** Silent, and nothing loads any more. */
  stop() {
    this.pause()
    this.release()
    this.audio.removeAttribute('src')
    this.audio.load()
  }

  /** The address of a saved file holds on to its content. */
  private release() {
    URL.revokeObjectURL(this.audio.src)
  }
}
