import { send, sendLast, TransportFailure, type HttpRequest } from '@/platform/http'
import { storage } from '@/platform/storage'
import { CONFIG } from './config'
import type { ApiReply, FieldsOf, OperationName } from './operations'

declare module '@/platform/storage' {
  interface StoredValues {
    user_token: string
  }
}

export const MAIN_API_PATH = '/app/api/index.php'
export const API_TIMEOUT_MS = 15_000

const FORM = { 'Content-Type': 'application/x-www-form-urlencoded' }

export interface RequestOptions extends Pick<HttpRequest, 'timeout' | 'signal'> {
  /** Overrides the stored token; false sends none. */
  token?: string | false
  /** A URL to use instead of the main API. */
  url?: string
  /**
   * Code 0 counts only with HTTP status 200. With another status it reads as a refusal, or with "unsure" as an error
   * page.
   */
  strict?: boolean | 'unsure'
}

type Fields = Record<string, unknown>

/**
 * The token of the signed-in developer. A token left after a sign-out is only for the quick sign-in, and isn't
 * returned.
 */
export const activeToken = () => (!storage.get('manual_logout') && storage.get('user_token')) || ''

function withToken(fields: object, { token = activeToken() }: RequestOptions): Fields {
  return token === false ? { ...fields } : { token, ...fields }
}

/** URL-encodes the fields, leaving out undefined ones. */
export function encode(fields: Fields) {
  return new URLSearchParams(
    Object.entries(fields).flatMap(([name, value]) => (value === undefined ? [] : [[name, String(value)]])),
  ).toString()
}

/**
 * Parses a reply's body. One that isn't the service's JSON, such as a proxy's error page, gets the code NaN and no
 * message.
 */
export function readReply<Name extends OperationName>(body: string): ApiReply<Name> {
  let reply: unknown
  try {
    reply = JSON.parse(body)
  } catch {
    reply = undefined
  }
  const record = reply && typeof reply === 'object' && !Array.isArray(reply) ? (reply as Fields) : {}
  const code = Number(record.code ?? Number.NaN)
  const textCode = Number.isNaN(code) && typeof record.code === 'string' ? { codeText: record.code } : {}
  return { ...record, ...textCode, code, msg: String(record.msg ?? '') } as ApiReply<Name>
}

/** The reply didn't come from the service, so the request may or may not have been carried out. */
export const isErrorPage = ({ code }: { code: number }) => Number.isNaN(code)

/** Makes an error page a failure like a missing reply. */
export async function orFail<Reply extends { code: number }>(request: Promise<Reply>): Promise<Reply> {
  const reply = await request
  if (isErrorPage(reply)) throw new Error('The reply is an error page')
  return reply
}

/** True when a request may have done its work, but got an error page or no reply at all. */
export const wentUnanswered = (request: Promise<{ code: number }>) =>
  request.then(isErrorPage, error => !(error instanceof TransportFailure && error.unsent))

async function ask<Name extends OperationName>(
  query: string,
  request: Omit<HttpRequest, 'url'>,
  { timeout, signal, strict, url = CONFIG.API_BASE + MAIN_API_PATH }: RequestOptions,
): Promise<ApiReply<Name>> {
  const { status, body } = await send({ ...request, url: url + query, timeout, signal })
  // A gateway may complain in JSON too, while the service still works on the request.
  const reply = readReply<Name>(status === 502 || status === 504 ? '' : body)
  if (!strict || status === 200 || reply.code !== 0) return reply
  return strict === 'unsure' ? readReply<Name>('') : { ...reply, code: status }
}

/** The usual request: a form POST with the operation's name and the token. */
export function formPost<Name extends OperationName>(act: Name, fields: FieldsOf<Name>, options: RequestOptions = {}) {
  return ask<Name>(
    '',
    { method: 'POST', headers: FORM, body: encode({ act, ...withToken(fields as Fields, options) }) },
    options,
  )
}

export function queryGet<Name extends OperationName>(act: Name, fields: FieldsOf<Name>, options: RequestOptions = {}) {
  return ask<Name>(`?${encode({ act, ...withToken(fields as Fields, options) })}`, {}, options)
}

export function jsonPost<Name extends OperationName>(act: Name, fields: FieldsOf<Name>, options: RequestOptions = {}) {
  return ask<Name>(
    '',
    {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ act, ...withToken(fields as Fields, options) }),
    },
    options,
  )
}

/**
 * A form POST with the operation's name in the query string. It sends no token by default, as the sign-in pages have
 * none.
 */
export function actQueryPost<Name extends OperationName>(
  act: Name,
  fields: FieldsOf<Name>,
  options: RequestOptions = {},
) {
  return ask<Name>(
    `?act=${act}`,
    { method: 'POST', headers: FORM, body: encode(withToken(fields as Fields, { token: false, ...options })) },
    options,
  )
}

export function upload<Name extends OperationName>(
  act: Name,
  file: Blob,
  fields: FieldsOf<Name>,
  options: RequestOptions & Pick<HttpRequest, 'onUpload'> & { name?: string } = {},
) {
  const body = new FormData()
  for (const [name, value] of Object.entries({ act, ...withToken(fields as Fields, options) }))
    if (value !== undefined) body.append(name, String(value))
  // The native HTTP layer writes one byte per character of the name, so a Chinese name would corrupt the request.
  body.append('file', file, (options.name ?? 'file').replace(/[^\w.-]/g, '_'))
  return ask<Name>(`?act=${act}`, { method: 'POST', body, onUpload: options.onUpload }, options)
}

/** The service has ended the sign-in that the request was sent with. */
export const endsSignIn = (reply: { code: number; force_logout?: number | string }) =>
  reply.code === -401 || Number(reply.force_logout) === 1

/** Called when the service ends the sign-in; set at launch. */
let forcedLogoutHook: ((message: string) => void) | undefined
export const setForcedLogoutHook = (hook: typeof forcedLogoutHook) => (forcedLogoutHook = hook)

/** `formPost` that signs out when the service ends the sign-in, unless `silent`. */
export async function callApi<Name extends OperationName>(
  act: Name,
  fields: FieldsOf<Name>,
  { silent = false, ...options }: RequestOptions & { silent?: boolean } = {},
): Promise<ApiReply<Name>> {
  const { token } = withToken(fields as Fields, options)
  const reply = await formPost(act, fields, { timeout: API_TIMEOUT_MS, ...options })
  // Ignore it if the request was sent with another token than the current one.
  if (endsSignIn(reply) && !silent && token === storage.get('user_token')) forcedLogoutHook?.(reply.msg)
  return reply
}

/** `callApi` for background work: resolves to null instead of rejecting. */
export async function callApiOrNull<Name extends OperationName>(
  ...call: Parameters<typeof callApi<Name>>
): Promise<ApiReply<Name> | null> {
  try {
    return await callApi(...call)
  } catch {
    return null
  }
}

/** Sends a form while the app is closing; there is no reply. */
export function sendLastForm<Name extends OperationName>(act: Name, fields: FieldsOf<Name>) {
  sendLast(CONFIG.API_BASE + MAIN_API_PATH, encode({ act, ...withToken(fields as Fields, {}) }))
}
