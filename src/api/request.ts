import { send, sendLast, type HttpRequest } from '@/platform/http'
import { storage } from '@/platform/storage'
import { CONFIG } from './config'
import type { ApiReply, FieldsOf, OperationName } from './operations'

declare module '@/platform/storage' {
  interface StoredValues { user_token: string }
}

export const MAIN_API_PATH = '/app/api/index.php'
export const API_TIMEOUT_MS = 15_000

const FORM = { 'Content-Type': 'application/x-www-form-urlencoded' }

export interface RequestOptions extends Pick<HttpRequest, 'timeout' | 'signal'> {
  /** The stored sign-in goes along unless another one is given, or false. */
  token?: string | false
  /** An address that answers in the main API's place. */
  url?: string
  /** Success counts only with HTTP status 200. Under another it is a refusal, or with "unsure" an error page. */
  strict?: boolean | 'unsure'
}

type Fields = Record<string, unknown>

/** The token of whoever is signed in. One that a sign-out has left behind serves the quick sign-in, and speaks for nobody. */
export const activeToken = () => (!storage.get('manual_logout') && storage.get('user_token')) || ''

function withToken(fields: object, { token = activeToken() }: RequestOptions): Fields {
  return token === false ? { ...fields } : { token, ...fields }
}

/** Leaves out what is undefined; everything else travels as text. */
export function encode(fields: Fields) {
  return new URLSearchParams(Object.entries(fields).flatMap(([name, value]) => value === undefined ? [] : [[name, String(value)]])).toString()
}

/** A reply is a reply whatever its HTTP status. An error page instead of one reads as a failure without a message. */
export function readReply<Name extends OperationName>(body: string): ApiReply<Name> {
  let reply: unknown
  try {
    reply = JSON.parse(body)
  }
  catch {
    reply = undefined
  }
  const record = reply && typeof reply === 'object' && !Array.isArray(reply) ? reply as Fields : {}
  const code = Number(record.code ?? Number.NaN)
  const textCode = Number.isNaN(code) && typeof record.code === 'string' ? { codeText: record.code } : {}
  return { ...record, ...textCode, code, msg: String(record.msg ?? '') } as ApiReply<Name>
}

/** Something answered, but not the service: nobody knows whether the request was carried out. */
export const isErrorPage = ({ code }: { code: number }) => Number.isNaN(code)

/** The same of a request, which may also have got no answer at all. */
export const wentUnanswered = (request: Promise<{ code: number }>) => request.then(isErrorPage, () => true)

async function ask<Name extends OperationName>(query: string, request: Omit<HttpRequest, 'url'>, { timeout, signal, strict, url = CONFIG.API_BASE + MAIN_API_PATH }: RequestOptions): Promise<ApiReply<Name>> {
  const { status, body } = await send({ ...request, url: url + query, timeout, signal })
  const reply = readReply<Name>(body)
  if (!strict || status === 200 || reply.code !== 0) return reply
  return strict === 'unsure' ? readReply<Name>('') : { ...reply, code: status }
}

/** The common case: a form with the operation's name and the sign-in. */
export function formPost<Name extends OperationName>(act: Name, fields: FieldsOf<Name>, options: RequestOptions = {}) {
  return ask<Name>('', { method: 'POST', headers: FORM, body: encode({ act, ...withToken(fields as Fields, options) }) }, options)
}

export function queryGet<Name extends OperationName>(act: Name, fields: FieldsOf<Name>, options: RequestOptions = {}) {
  return ask<Name>(`?${encode({ act, ...withToken(fields as Fields, options) })}`, {}, options)
}

export function jsonPost<Name extends OperationName>(act: Name, fields: FieldsOf<Name>, options: RequestOptions = {}) {
  return ask<Name>('', { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify({ act, ...withToken(fields as Fields, options) }) }, options)
}

/** The operation's name stands in the address; the sign-in pages have no token to send. */
export function actQueryPost<Name extends OperationName>(act: Name, fields: FieldsOf<Name>, options: RequestOptions = {}) {
  return ask<Name>(`?act=${act}`, { method: 'POST', headers: FORM, body: encode(withToken(fields as Fields, { token: false, ...options })) }, options)
}

export function upload<Name extends OperationName>(act: Name, file: Blob, fields: FieldsOf<Name>, options: RequestOptions & Pick<HttpRequest, 'onUpload'> & { name?: string } = {}) {
  const body = new FormData()
  for (const [name, value] of Object.entries({ act, ...withToken(fields as Fields, options) })) if (value !== undefined) body.append(name, String(value))
  // A phone writes one byte for each letter of the name: a Chinese one would break the request.
  body.append('file', file, (options.name ?? 'file').replace(/[^\w.-]/g, '_'))
  return ask<Name>(`?act=${act}`, { method: 'POST', body, onUpload: options.onUpload }, options)
}

/** The service has ended the sign-in that the request was sent with. */
export const endsSignIn = (reply: { code: number, force_logout?: number | string }) => reply.code === -401 || Number(reply.force_logout) === 1

/** What happens when the service ends the sign-in; the app sets it at launch. */
let forcedLogoutHook: ((message: string) => void) | undefined
export const setForcedLogoutHook = (hook: typeof forcedLogoutHook) => forcedLogoutHook = hook

/** A form that also minds the end of the sign-in, unless it is silent. */
export async function callApi<Name extends OperationName>(act: Name, fields: FieldsOf<Name>, { silent = false, ...options }: RequestOptions & { silent?: boolean } = {}): Promise<ApiReply<Name>> {
  const { token } = withToken(fields as Fields, options)
  const reply = await formPost(act, fields, { timeout: API_TIMEOUT_MS, ...options })
  // What the service says of another sign-in, or of one that was replaced meanwhile, doesn't end the present one.
  if (endsSignIn(reply) && !silent && token === storage.get('user_token')) forcedLogoutHook?.(reply.msg)
  return reply
}

/** For what goes on in the background: no reply is no news. */
export async function callApiOrNull<Name extends OperationName>(...call: Parameters<typeof callApi<Name>>): Promise<ApiReply<Name> | null> {
  try {
    return await callApi(...call)
  }
  catch {
    return null
  }
}

/** For what must still go out while the app is being closed; no answer comes. */
export function sendLastForm<Name extends OperationName>(act: Name, fields: FieldsOf<Name>) {
  sendLast(CONFIG.API_BASE + MAIN_API_PATH, encode({ act, ...withToken(fields as Fields, {}) }))
}
