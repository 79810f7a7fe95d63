/*
 * Supplies the pictures of the app's frame: logo, mascot scenes, notices for missing things, plain
 * icons and tab bars. Scenes are passed on as functions, while glyph names go through `line` or
 * `duotone` to become functions. `index.ts` then merges the object with the other groups.
 */
import { duotone, line } from '../drawings/glyphs.ts'
import { logo } from '../drawings/logo.ts'
import * as scene from '../drawings/scenes.ts'

/**
 * One drawing may stand behind several paths: `logo` serves both a PNG and an SVG, and the
 * `search` glyph serves `sousuo.svg` and `icons/search.svg`. Editing the drawing changes all of
 * its pictures, while editing an entry changes a single path.
 */
export const shell = {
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
}
