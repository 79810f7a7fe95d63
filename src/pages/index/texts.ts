/*
 * Turns raw values for the home page into display form: the hour into a greeting, markup into
 * plain text, and an ad's tag fields into a background style.
 */
import type { AdItem } from '@/api/system/home-ads'

/**
 * Latest hour first, because the first match wins: 13 passes over 22, 18 and 14 and stops at 12.
 */
const GREETINGS = [
  [22, '夜深了'],
  [18, '晚上好'],
  [14, '下午好'],
  [12, '中午好'],
  [9, '上午好'],
  [5, '早上好'],
] as const

/**
 * Hours 0 to 4 match no entry and get the night greeting.
 */
export const greetingAt = (hour: number) => GREETINGS.find(([from]) => hour >= from)?.[1] ?? '夜深了'

const ENTITIES = [
  ['&nbsp;', ' '],
  ['&lt;', '<'],
  ['&gt;', '>'],
  ['&amp;', '&'],
  ['&quot;', '"'],
  ['&#39;', "'"],
] as const

/** A marked-up text as one plain line. */
export function stripHtml(markup: string) {
  // Tags go before entities are decoded, so an escaped "&lt;b&gt;" stays as the visible text
  // "<b>".
  return ENTITIES.reduce((text, [entity, sign]) => text.replaceAll(entity, sign), markup.replace(/<[^<>]*>/g, ''))
    .replace(/\s+/g, ' ')
    .trim()
}

export function getTagStyle({
  tag_mode,
  tag_bg_image,
  tag_color,
}: Pick<AdItem, 'tag_mode' | 'tag_bg_image' | 'tag_color'>) {
  if (tag_mode === 'image' && tag_bg_image) return { backgroundColor: 'transparent' }
  if (tag_color && !tag_color.includes(',')) return { backgroundColor: tag_color }
  // "#111,#222" gives both ends; with "#111," the second is empty and the first serves for both.
  const [from, to] = (tag_color || '#FF9500,#FF2D55').split(',').map(colour => colour.trim())
  return { backgroundImage: `linear-gradient(135deg, ${from}, ${to || from})` }
}
