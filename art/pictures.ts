import { duotone, line } from './drawings/glyphs.ts'
import { logo } from './drawings/logo.ts'
import * as scene from './drawings/scenes.ts'

/**
 * Every picture that a screen asks for: its path, and the SVG that it is made from. The path's ending decides the format.
 * Lucide glyphs come as `duotone` or `line`, emoji as `emoji`, and scenes with the mascot from `drawings/scenes.ts`.
 */
export const pictures: Record<string, () => string> = {
  '/static/logo.png': logo,
  '/static/favicon.svg': logo,

  // The mascot
  '/static/res/ip/gonggao.webp': scene.announcing,
  '/static/res/ip/gengxin.webp': scene.updating,
  '/static/res/ip/bot.webp': scene.standing,
  '/static/res/ip/norvpelo.webp': scene.portrait,
  '/static/res/ip/login0.webp': scene.lookingAway,
  '/static/res/ip/login2.webp': scene.welcoming,
  '/static/res/ip/logincg.webp': scene.celebrating,
  '/static/res/ip/shoukuan.webp': scene.paying,
  '/static/res/ip/norv.webp': scene.giving,
  '/static/res/mode/kfz.webp': scene.developer,
  '/static/res/mode/dls.webp': scene.reseller,

  // When something is missing
  '/static/res/nolianjie.png': scene.unreachable,
  '/static/res/wangluo.png': scene.offline,
  '/static/res/error.png': scene.fault,
  '/static/res/weihu.png': scene.maintenance,
  '/static/res/404.png': scene.stopped,
  '/static/res/nhd.png': scene.empty,
  '/static/res/benji.png': scene.phone,
  '/static/res/hulianwang.png': scene.internet,
  '/static/res/fuwuqi.png': scene.server,

  // Plain icons
  '/static/res/fanhui.png': line('chevron-left'),
  '/static/res/sousuo.svg': line('search'),
  '/static/res/xianshi.svg': line('eye'),
  '/static/res/yincang.svg': line('eye-off'),
  '/static/res/qr.svg': line('qr-code'),
  '/static/res/QQ.svg': line('message-circle-more'),
  '/static/res/icons/search.svg': line('search'),
  '/static/res/icons/mode-classic.svg': line('layout-dashboard'),
  '/static/res/icons/mode-simple.svg': line('rows-3'),

  // Tab bars
  '/static/res/home.svg': duotone('house'),
  '/static/res/fx.svg': duotone('compass'),
  '/static/res/more.svg': duotone('sparkles'),
  '/static/res/fl.svg': duotone('layout-grid'),
  '/static/res/my.svg': duotone('user-round'),

  // Shortcuts and menus
  '/static/res/app.png': duotone('boxes'),
  '/static/res/kami.png': duotone('key-round'),
  '/static/res/li.png': duotone('gift'),
  '/static/res/pan.png': duotone('hard-drive'),
  '/static/res/libao.png': scene.present,
  '/static/res/img/code.png': duotone('square-function'),
  '/static/res/tubiao/dsj.svg': duotone('chart-column-big', 'open'),
  '/static/res/tubiao/bianliang.svg': duotone('variable', 'open'),
  '/static/res/icons/apps.svg': duotone('boxes'),
  '/static/res/icons/bell.svg': duotone('bell'),
  '/static/res/icons/card.svg': duotone('key-round'),
  '/static/res/icons/gear.svg': duotone('settings'),
  '/static/res/icons/invite.svg': duotone('heart-handshake'),
  '/static/res/icons/receipt.svg': duotone('receipt-text'),
  '/static/res/icons/recharge.svg': duotone('badge-japanese-yen'),
  '/static/res/icons/ticket.svg': duotone('ticket'),
  '/static/res/icons/trophy.svg': duotone('trophy'),
  '/static/res/icons/wallet.svg': duotone('wallet-cards'),
}
