import { isRecord, listReader, recordReader } from '../read'

const readItem = recordReader({
  image: '',
  title: '',
  content_text: '',
  /** "page" and "tab" name a route of the app; anything else is a web address. */
  url: '',
  type: '',
  tag_show: value => value !== 0 && value !== '0',
  tag_mode: '',
  tag_bg_image: '',
  tag_icon: '',
  tag_text: '推荐',
  tag_color: '',
})
export type AdItem = ReturnType<typeof readItem>

/** The `ad` block of the configuration. */
export const readAdConfig = recordReader({
  enabled: value => value,
  style: 'standard',
  items: listReader(value => (isRecord(value) ? readItem(value) : undefined)),
})
export interface AdConfig {
  enabled?: unknown
  style?: string
  items?: Partial<AdItem>[]
}
