/*
 * Ties the two mascot scenes of `drawings/settings.ts` and four duotone glyphs to the paths they
 * are requested by.
 */
import { duotone } from '../drawings/glyphs.ts'
import { silence, upToDate } from '../drawings/settings.ts'

export const settings = {
  '/static/res/ip/zuixinban.webp': upToDate,
  '/static/res/nomusic.png': silence,
  '/static/res/icons/music.svg': duotone('music', 'open'),
  '/static/res/icons/bot.svg': duotone('bot'),
  '/static/res/icons/palette.svg': duotone('palette'),
  '/static/res/icons/compass.svg': duotone('compass'),
}
