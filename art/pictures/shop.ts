/*
 * Maps shop pictures to drawings, and numbers the level emblems by their place in a list.
 */
import { duotone } from '../drawings/glyphs.ts'
import { levelEmblems, memberCrest, soldOut } from '../drawings/ranks.ts'

/**
 * Numbers start at 0, so the first emblem is `levels/0.webp`; inserting one midway shifts every
 * later path.
 */
export const shop = {
  '/static/res/vipn.png': memberCrest,
  '/static/res/tubiao/shouqing.png': soldOut,
  '/static/res/icons/link.svg': duotone('link', 'open'),
  ...Object.fromEntries(levelEmblems.map((emblem, power) => [`/static/res/levels/${power}.webp`, emblem])),
}
