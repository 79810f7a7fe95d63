import { CONFIG } from '@/api/config'
import { activeToken, encode, MAIN_API_PATH } from '@/api/request'
import { readSampleReply } from '@/api/apps/samples'
import { send, type HttpRequest } from '@/platform/http'
import { storage } from '@/platform/storage'
import { push } from '@/utils/page/navigation'

/** Gives nothing when no reply comes. */
export function requestSample(
  fields: { type: string; appid: number },
  { check, ...options }: Omit<HttpRequest, 'url' | 'as'> & { check?: 1 } = {},
) {
  const query = encode({ act: 'sample', ...fields, token: activeToken(), check })
  return send({ url: `${CONFIG.API_BASE}${MAIN_API_PATH}?${query}`, ...options }).then(readSampleReply, () => undefined)
}

/** A sample holds the application's keys: it stays in storage no longer than it takes the page to open. */
export async function showSample(label: string, text: string) {
  storage.set('sample_preview_code', text)
  if (!(await push('/pages/sample-preview/sample-preview', { label }))) storage.remove('sample_preview_code')
}
