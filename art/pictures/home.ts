/*
 * Links picture paths to drawing functions for membership, the personal centre and a long row of
 * function icons. Scenes come from two modules, one for the membership levels and one for the
 * rest, while the icons are built from glyph names. Nothing is drawn here: `index.ts` spreads the
 * object into one table, whose entries are called later.
 */
import { duotone, emoji, line } from '../drawings/glyphs.ts'
import * as drawn from '../drawings/home.ts'
import * as level from '../drawings/levels.ts'

/**
 * Each value must be a function that returns SVG text. The scenes are therefore named without
 * brackets, while `duotone`, `emoji` and `line` are called at once, since they return such a
 * function; writing `drawn.locked()` would put a string where `index.ts` demands a function. The
 * whole path is the key, ending included, so `opli.png` and `icons/checkin.svg` are separate
 * entries although both use the `calendar-check` glyph, and either can change alone.
 */
export const home = {
  // Membership
  '/static/res/icon_vip_n.png': level.ordinary,
  '/static/res/icon_vip_s.png': level.member,
  '/static/res/icon_vip_s1.png': level.glory,
  '/static/res/icon_visitor_svip.png': level.memberMedal,
  '/static/res/icon_visitor_ssvip.png': level.gloryMedal,
  '/static/res/image_visitor_noble_dialog_pic.png': level.treasure,
  '/static/res/ip/vip.webp': level.crowned,
  '/static/res/liang.svg': level.prettyNumber,

  // The personal centre
  '/static/res/nologin.png': drawn.locked,
  '/static/res/nodata.png': drawn.waiting,
  '/static/res/tubiao/qiandao.png': drawn.checkIn,
  '/static/res/ip/yingyong.webp': drawn.apps,
  '/static/res/ip/kami.webp': drawn.keys,
  '/static/res/ip/daili.webp': drawn.resellers,
  '/static/res/ip/yaoqing.webp': drawn.reward,
  '/static/res/ip/yqyj.webp': drawn.invitation,

  // Plain icons
  '/static/res/NQQ.svg': line('message-circle-plus'),
  '/static/res/sao.svg': line('scan-line'),
  '/static/res/tubiao/set.svg': line('settings'),
  '/static/res/music.png': line('disc-3'),
  '/static/res/icons/camera.svg': line('camera', '#fff'),
  '/static/res/emoji/gift.svg': emoji('wrapped-gift'),
  '/static/res/emoji/photo.svg': emoji('framed-picture'),

  // Functions
  '/static/res/opli.png': duotone('calendar-check'),
  '/static/res/icons/chart.svg': duotone('chart-column-big', 'open'),
  '/static/res/icons/chat.svg': duotone('messages-square'),
  '/static/res/icons/checkin.svg': duotone('calendar-check'),
  '/static/res/icons/cloud.svg': duotone('cloud'),
  '/static/res/icons/code.svg': duotone('square-function'),
  '/static/res/icons/crown.svg': duotone('crown'),
  '/static/res/icons/edit.svg': duotone('pencil-line'),
  '/static/res/icons/file.svg': duotone('file-text'),
  '/static/res/icons/flag.svg': duotone('flag'),
  '/static/res/icons/gift.svg': duotone('gift'),
  '/static/res/icons/heart.svg': duotone('heart'),
  '/static/res/icons/idcard.svg': duotone('id-card'),
  '/static/res/icons/logout.svg': duotone('log-out', 'open'),
  '/static/res/icons/plug.svg': duotone('plug'),
  '/static/res/icons/recycle.svg': duotone('trash-2'),
  '/static/res/icons/shop.svg': duotone('shopping-bag'),
  '/static/res/icons/sliders.svg': duotone('sliders-horizontal', 'open'),
  '/static/res/icons/swap.svg': duotone('arrow-left-right', 'open'),
  '/static/res/icons/users.svg': duotone('users-round', 'open'),
  '/static/res/icons/widget.svg': duotone('layout-dashboard'),
}
