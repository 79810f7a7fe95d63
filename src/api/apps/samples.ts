import type { Operation } from '../operations'
import { isRecord, readFields, readJson, readList, readOptionalNumber, readText, recordReader } from '../read'

declare module '@/platform/storage' {
  interface StoredValues {
    /** A sample handed to the preview page, which removes it after reading. */
    sample_preview_code: string
  }
}

const readSampleType = recordReader({ type: '', label: '' })
export type SampleType = ReturnType<typeof readSampleType>

const BUILT_IN_SAMPLES: SampleType[] = [
  { type: 'download_rl', label: 'RL (RC4)' },
  { type: 'download_rl_aes', label: 'RL (AES)' },
  { type: 'download_el', label: 'EL (RC4)' },
  { type: 'download_el_aes', label: 'EL (AES)' },
  { type: 'download_gg', label: 'GG (RC4)' },
  { type: 'download_gg_aes', label: 'GG (AES)' },
]

/** The samples that the public configuration names; the built-in ones when it names none. */
export function readSampleTypes(value?: unknown) {
  const named = readList(value, readSampleType).filter(({ type, label }) => type && label)
  return named.length ? named : BUILT_IN_SAMPLES
}

/** The sample needs another cipher than the application has. */
const readMismatch = recordReader({
  current_label: '传输安全未开启',
  required_name: '未知加密',
  required_mi_type: readOptionalNumber,
})
export type EncryptMismatch = ReturnType<typeof readMismatch>

/** A refusal has an empty text when the service gave no reason. */
export type SampleReply = { text: string } | { mismatch: EncryptMismatch } | { refusal: string }

const WEB_PAGE = /^\s*<(!doctype|html|head|body|h1|br)\b/i

/** A sample comes as bare text, without an envelope, so an error reply must not be mistaken for one. */
export function readSampleReply({ status, body }: { status: number; body: string }): SampleReply {
  const { code, msg, data, encrypt_mismatch } = readFields(readJson(body))
  const mismatch = [encrypt_mismatch, readFields(data).encrypt_mismatch].find(
    given => isRecord(given) && Object.keys(given).length,
  )
  if (mismatch) return { mismatch: readMismatch(mismatch) }
  if (code !== undefined && Number(code) !== 0) return { refusal: readText(msg) }
  return status !== 200 || WEB_PAGE.test(body) ? { refusal: '' } : { text: body }
}

export interface SampleOperations {
  /** Returns the sample's text; with `check`, only whether it is available. */
  sample: Operation<{ type: string; appid: number; check?: 1 }>
}
