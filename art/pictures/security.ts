/*
 * Maps the paths of account security pictures to scenes and duotone glyphs.
 */
import { duotone } from '../drawings/glyphs.ts'
import * as drawn from '../drawings/security.ts'

/**
 * The first three paths are named by colour, but their drawings by state: red is exposed, orange
 * half protected and green well protected. Keep that pairing when either side is renamed.
 */
export const security = {
  '/static/res/ip/red.webp': drawn.exposed,
  '/static/res/ip/orange.webp': drawn.halfProtected,
  '/static/res/ip/green.webp': drawn.wellProtected,
  '/static/res/ip/zhanghao.webp': drawn.choosing,
  '/static/res/ip/qq.webp': drawn.bubbles,
  '/static/res/ip/mail.webp': drawn.envelope,
  '/static/res/ip/key.webp': drawn.goldenKey,
  '/static/res/ip/anquan.webp': drawn.safeShield,
  '/static/res/icons/globe.svg': duotone('globe', 'open'),
  '/static/res/icons/lock.svg': duotone('lock-keyhole', 'open'),
  '/static/res/icons/phone.svg': duotone('smartphone'),
  '/static/res/icons/shield.svg': duotone('shield-check'),
  '/static/res/icons/switch-user.svg': duotone('user-round-cog', 'open'),
}
