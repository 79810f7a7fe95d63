/*
 * Maps the paths of shortcut and menu icons to duotone glyphs, with one scene, the present, among
 * them.
 */
import { duotone } from '../drawings/glyphs.ts'
import * as scene from '../drawings/scenes.ts'

/**
 * Some glyphs serve two paths, such as `boxes` for `app.png` and `icons/apps.svg`, so a change of
 * look needs both entries edited. `img/code.png` shares its folder with the paths that `netdisk`
 * builds, and `netdisk` is spread later: a `code` key there would replace this one.
 */
export const menus = {
  '/static/res/app.png': duotone('boxes'),
  '/static/res/kami.png': duotone('key-round'),
  '/static/res/li.png': duotone('gift'),
  '/static/res/pan.png': duotone('hard-drive'),
  '/static/res/libao.png': scene.present,
  '/static/res/img/code.png': duotone('square-code'),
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
  '/static/res/icons/wallet.svg': duotone('wallet'),
}
