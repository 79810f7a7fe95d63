import { logo } from './drawings/logo'
import * as scene from './drawings/scenes'
import { line, tile } from './drawings/tiles'

/** Every picture that a screen asks for: its path, and the SVG that it is made from. The path's ending decides the format. */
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

  // Tab bars use these as masks: only their shape counts
  '/static/res/home.svg': line('house'),
  '/static/res/fx.svg': line('compass'),
  '/static/res/more.svg': line('sparkles'),
  '/static/res/fl.svg': line('layout-grid'),
  '/static/res/my.svg': line('user-round'),
  '/static/res/icons/card.svg': line('key-round'),
  '/static/res/icons/apps.svg': line('boxes'),

  // Shortcuts
  '/static/res/app.png': tile('boxes', 'blue'),
  '/static/res/kami.png': tile('key-round', 'violet'),
  '/static/res/li.png': tile('gift', 'pink'),
  '/static/res/pan.png': tile('hard-drive', 'cyan'),
  '/static/res/libao.png': tile('shopping-bag', 'orange'),
  '/static/res/img/code.png': tile('cloud-cog', 'green'),
  '/static/res/tubiao/dsj.svg': tile('chart-column', 'blue'),
  '/static/res/tubiao/bianliang.svg': tile('braces', 'violet'),
  '/static/res/icons/wallet.svg': tile('wallet', 'blue'),
  '/static/res/icons/recharge.svg': tile('circle-dollar-sign', 'gold'),
  '/static/res/icons/invite.svg': tile('user-round-plus', 'green'),
  '/static/res/icons/ticket.svg': tile('ticket', 'pink'),
  '/static/res/icons/receipt.svg': tile('receipt-text', 'cyan'),
  '/static/res/icons/trophy.svg': tile('trophy', 'gold'),
  '/static/res/icons/bell.svg': tile('bell', 'orange'),
  '/static/res/icons/gear.svg': tile('settings', 'slate'),
}
