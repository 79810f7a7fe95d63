export interface HttpRequest {
  url: string
  method?: 'GET' | 'HEAD' | 'POST'
  headers?: Record<string, string>
  body?: XMLHttpRequestBodyInit
  /** Milliseconds; 0 means no time-out. */
  timeout?: number
  /** Only stops the waiting: on a phone a POST goes out anyway, so an abort never means "not sent". */
  signal?: AbortSignal
  /** 'blob' for a download. */
  as?: 'text' | 'blob'
  /** Browsers report progress as they go; a phone reports only once, at the end. */
  onUpload?: (progress: Progress) => void
  onDownload?: (progress: Progress) => void
}

export interface Progress {
  loaded: number
  total: number
}

export interface HttpReply<Body = string> {
  status: number
  body: Body
}

export const DEFAULT_TIMEOUT_MS = 60_000

/** No reply came. An HTTP error status still counts as a reply. */
export class TransportFailure extends Error {
  constructor(
    readonly kind: 'timeout' | 'abort' | 'offline' | 'unreachable',
    /** There was no network from the start. */
    readonly unsent = false,
  ) {
    super(
      {
        timeout: 'request timeout',
        abort: 'request abort',
        offline: 'request fail: no network',
        unreachable: 'no answer from the server',
      }[kind],
    )
  }
}

export function send(request: HttpRequest & { as: 'blob' }): Promise<HttpReply<Blob>>
export function send(request: HttpRequest): Promise<HttpReply>
export function send({
  url,
  method = 'GET',
  headers = {},
  body,
  timeout = DEFAULT_TIMEOUT_MS,
  signal,
  as = 'text',
  onUpload,
  onDownload,
}: HttpRequest) {
  return new Promise<HttpReply<unknown>>((resolve, reject) => {
    if (signal?.aborted) throw new TransportFailure('abort')
    const wasOffline = !navigator.onLine
    const request = new XMLHttpRequest()
    request.open(method, url)
    request.responseType = as
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    const tell =
      (listener: (progress: Progress) => void) =>
      ({ loaded, total }: ProgressEvent) =>
        listener({ loaded, total })
    if (onUpload) request.upload.onprogress = tell(onUpload)
    if (onDownload) request.onprogress = tell(onDownload)

    const giveUp = (kind: 'timeout' | 'abort') => {
      reject(new TransportFailure(kind))
      request.abort()
    }
    const abort = () => giveUp('abort')
    signal?.addEventListener('abort', abort)
    // On a phone POSTs are sent natively and ignore the XHR's `timeout`, so use our own timer.
    const timer = timeout ? setTimeout(giveUp, timeout, 'timeout') : undefined
    request.onloadend = () => {
      clearTimeout(timer)
      signal?.removeEventListener('abort', abort)
    }
    request.onload = () => resolve({ status: request.status, body: request.response })
    request.onerror = () =>
      reject(navigator.onLine ? new TransportFailure('unreachable') : new TransportFailure('offline', wasOffline))
    request.send(body)
  })
}

/** Sends a form while the app is closing. The system delivers it afterwards; there is no reply. */
export function sendLast(url: string, form: string) {
  navigator.sendBeacon(url, new URLSearchParams(form))
}

/** True when a site answers at all. Without CORS its reply can't be read, which doesn't matter here. */
export async function isReachable(url: string, timeout: number): Promise<boolean> {
  try {
    await fetch(url, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal: AbortSignal.timeout(timeout) })
    return true
  } catch {
    return false
  }
}
