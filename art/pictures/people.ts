/*
 * Gathers a notification scene, a cover, three level tags and three glyph icons under their paths.
 */
import { duotone } from '../drawings/glyphs.ts'
import * as drawn from '../drawings/people.ts'

/**
 * The tags `wd_1` to `wd_3` run in order from ordinary through member to glory.
 */
export const people = {
  '/static/res/ip/tongzhi.webp': drawn.ringing,
  '/static/res/beijing.webp': drawn.cover,
  '/static/res/wd_1.png': drawn.ordinaryTag,
  '/static/res/wd_2.png': drawn.memberTag,
  '/static/res/wd_3.png': drawn.gloryTag,

  '/static/res/icons/megaphone.svg': duotone('megaphone'),
  '/static/res/icons/mute.svg': duotone('message-square-off', 'open'),
  '/static/res/icons/share.svg': duotone('share-2'),
}
