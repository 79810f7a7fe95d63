interface PlayerEvents {
  /** Playback really started, or the system paused it or refused to start it. */
  onChange: (playing: boolean) => void
  onEnd: () => void
  /** `lost` means a network error, so the file itself may be fine. */
  onError: (error: unknown, lost: boolean) => void
}

/** Streams one track at a time, also while the app is in the background. */
export class StreamPlayer {
  private readonly audio = new Audio()
  private state: 'idle' | 'wanted' | 'refused' = 'idle'

  constructor(private readonly events: PlayerEvents) {
    const { audio } = this
    // Download nothing until playback starts.
    audio.preload = 'none'
    audio.onplaying = () => events.onChange(true)
    audio.onpause = () => {
      if (this.state === 'wanted' && audio.paused && !audio.ended) events.onChange(false)
    }
    audio.onended = () => events.onEnd()
    audio.onerror = () => {
      // `error` is null if the source was replaced in the meantime.
      if (audio.error)
        events.onError(
          audio.error.message || `code ${audio.error.code}`,
          audio.error.code === audio.error.MEDIA_ERR_NETWORK || !navigator.onLine,
        )
    }
    // Browsers block autoplay until the first tap. Retry after the tap's own handler, which may turn the sound off.
    addEventListener(
      'click',
      () =>
        setTimeout(() => {
          if (this.state === 'refused') this.play()
        }),
      { capture: true },
    )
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
      // Other rejections come from a pause, a new source, or an error that `onerror` reports.
      if (error.name !== 'NotAllowedError' || this.state !== 'wanted') return
      this.state = 'refused'
      this.events.onChange(false)
    })
  }

  pause() {
    this.state = 'idle'
    this.audio.pause()
  }

  /** Stops playback and the download. */
  stop() {
    this.pause()
    this.release()
    this.audio.removeAttribute('src')
    this.audio.load()
  }

  /** An object URL keeps its blob in memory until it is revoked. */
  private release() {
    URL.revokeObjectURL(this.audio.src)
  }
}
