import type { FieldsOf, OperationName, Success } from '@/api/operations'
import { callApiOrNull, type RequestOptions } from '@/api/request'
import { topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'

/** No notices during the splash screen. */
const isOpening = () => (topPage()?.route ?? 'pages/splash/splash') === 'pages/splash/splash'

const asking = new Map<OperationName, AbortController>()

/**
 * One poll for notices: never two of an operation at once, and only while `wanted()`. The reply is dropped if that or
 * the sign-in has changed meanwhile.
 */
export async function askForNews<Name extends OperationName>(
  act: Name,
  fields: FieldsOf<Name>,
  wanted: () => boolean,
  options: RequestOptions = {},
): Promise<Success<Name>['data'] | undefined> {
  if (asking.has(act) || isOpening() || !wanted()) return undefined
  const signIn = storage.get('user_token')
  const request = new AbortController()
  asking.set(act, request)
  const reply = await callApiOrNull(act, fields, { timeout: 8000, silent: true, signal: request.signal, ...options })
  if (asking.get(act) === request) asking.delete(act)
  const inTime = !request.signal.aborted && wanted() && signIn === storage.get('user_token')
  return inTime && reply?.code === 0 ? (reply.data ?? undefined) : undefined
}

/** Aborts the polls in flight. */
export function stopAsking() {
  for (const request of asking.values()) request.abort()
  asking.clear()
}
