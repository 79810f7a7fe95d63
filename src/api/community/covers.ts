import type { Operation } from '../operations'
import { listReader, readNumber, readText, recordReader } from '../read'

/** The covers that the user may choose for the profile page. `max_size` is in KB. */
export const readCoverOptions = recordReader({
  presets: listReader(recordReader({ url: '', name: '' })),
  cover_url: '',
  exts: listReader(value => readText(value) || undefined),
  max_size: value => readNumber(value) || 4096,
  audit_mode: 'off',
  audit_name: '',
  cover_status: '',
  cover_reason: '',
})
export type CoverOptions = ReturnType<typeof readCoverOptions>

export interface CoverOperations {
  chat_cover_options: Operation<object, CoverOptions>
  /** A preset's address, or none for the default. */
  chat_cover_set: Operation<{ cover_url: string }>
  chat_cover_upload: Operation<object>
}
