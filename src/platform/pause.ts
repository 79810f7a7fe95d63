/** Resolves after the time, or as soon as `signal` aborts. */
export const pause = (milliseconds: number, signal?: AbortSignal) =>
  new Promise<void>(resolve => {
    setTimeout(resolve, milliseconds)
    signal?.addEventListener('abort', () => resolve())
  })
