/*
 * Joins two drawn scenes, stored as WebP paths, with three duotone glyphs under SVG paths, for
 * `index.ts` to spread into the full table.
 */
import * as drawn from '../drawings/assistant.ts'
import { duotone } from '../drawings/glyphs.ts'

export const assistant = {
  '/static/res/ip/ai.webp': drawn.advising,
  '/static/res/ip/jinggao.webp': drawn.warning,
  '/static/res/icons/alert.svg': duotone('triangle-alert'),
  '/static/res/icons/brain.svg': duotone('brain', 'open'),
  '/static/res/icons/layers.svg': duotone('layers', 'open'),
}
