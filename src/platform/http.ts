export interface HttpRequest {
  url: string
  method?: 'GET' | 'HEAD' | 'POST'
  headers?: Record<string, string>
  body?: XMLHttpRequestBodyInit
  /** Milliseconds; 0 waits for as long as it takes. */
  timeout?: number
  /** Only stops the waiting: on a phone what is posted goes out all the same, so an abort never means "not sent". */
  signal?: AbortSignal
  /** 'blob' for a download. */
  as?: 'text' | 'blob'
  /** Browsers tell how far they are; a phone sends the whole and then says so. */
  onUpload?: (progress: Progress) => void
  onDownload?: (progress: Progress) => void
}

export interface Progress { loaded: number, total: number }

export interface HttpReply<Body = string> { status: number, body: Body }

export const DEFAULT_TIMEOUT_MS = 60_000

/** No reply came. Any reply, whatever its status, is a reply. */
export class TransportFailure extends Error {
  constructor(readonly kind: 'timeout' | 'abort' | 'offline' | 'unreachable') {
    super({ timeout: 'request timeout', abort: 'request abort', offline: 'request fail: no network', unreachable: 'no answer from the server' }[kind])
  }
}

export function send(request: HttpRequest & { as: 'blob' }): Promise<HttpReply<Blob>>
export function send(request: HttpRequest): Promise<HttpReply>
export function send({ url, method = 'GET', headers = {}, body, timeout = DEFAULT_TIMEOUT_MS, signal, as = 'text', onUpload, onDownload }: HttpRequest) {
  return new Promise<HttpReply<unknown>>((resolve, reject) => {
    if (signal?.aborted) throw new TransportFailure('abort')
    const request = new XMLHttpRequest()
    request.open(method, url)
    request.responseType = as
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    const tell = (listener: (progress: Progress) => void) => ({ loaded, total }: ProgressEvent) => listener({ loaded, total })
    if (onUpload) request.upload.onprogress = tell(onUpload)
    if (onDownload) request.onprogress = tell(onDownload)

    const giveUp = (kind: 'timeout' | 'abort') => {
      reject(new TransportFailure(kind))
      request.abort()
    }
    const abort = () => giveUp('abort')
    signal?.addEventListener('abort', abort)
    // On a phone the system sends what is posted, and the request's own time-out means nothing to it.
    const timer = timeout ? setTimeout(giveUp, timeout, 'timeout') : undefined
    request.onloadend = () => {
      clearTimeout(timer)
      signal?.removeEventListener('abort', abort)
    }
    request.onload = () => resolve({ status: request.status, body: request.response })
    request.onerror = () => reject(new TransportFailure(navigator.onLine ? 'unreachable' : 'offline'))
    request.send(body)
  })
}

/** The last word of an app that is being closed: the system sends it when the app may be gone already, and nobody hears an answer. */
export function sendLast(url: string, form: string) {
  navigator.sendBeacon(url, new URLSearchParams(form))
}

/** Tells whether a web site answers, whatever it says. Other sites let nobody read their answers, which is fine here. */
export async function isReachable(url: string, timeout: number): Promise<boolean> {
  try {
    await fetch(url, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal: AbortSignal.timeout(timeout) })
    return true
  }
  catch {
    return false
  }
}
