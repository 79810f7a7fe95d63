/*
 * Draws the wallet's pay channel tiles and three crowns, and maps them to paths beside a few
 * glyphs. `channel` and `crown` each take colours and return a drawing function.
 */
import { at, drawing, small } from '../drawings/clay.ts'
import { duotone, line } from '../drawings/glyphs.ts'
import { iconBody } from '../icon-sets.ts'

/** A pay channel's logo on a tile of its colour. */
const channel = (name: string, colour: string) => () => {
  // Throws if the set lacks the logo, but only once the picture is drawn.
  const logo = iconBody('tdesign', `logo-${name}-filled`)
  // The box runs from -6 to 30, which leaves 6 units on each side of the 24 unit logo. `color`
  // turns whatever the logo paints in `currentColor` white.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="144" height="144" viewBox="-6 -6 36 36" color="#fff"><rect x="-6" y="-6" width="36" height="36" rx="11" fill="${colour}"/>${logo}</svg>`
}

/**
 * The stroke has the fill's colour, so it rounds the corners and adds 4 units all round. The balls
 * sit 2 units above the three tips, and the base is painted last, over the crown's foot.
 */
const crown = (metal: string, shade: string) => () =>
  drawing(
    144,
    at(
      200,
      204,
      small(
        `<path fill="${metal}" stroke="${metal}" stroke-width="8" stroke-linejoin="round" d="M-38 26L-46 -20L-20 0L0 -32L20 0L46 -20L38 26Z"/>` +
          [
            [-46, -22],
            [0, -34],
            [46, -22],
          ]
            .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="8" fill="${metal}"/>`)
            .join(''),
      ) +
        `<rect x="-42" y="22" width="84" height="14" rx="7" fill="${shade}"/><circle cy="5" r="6" fill="#fff" fill-opacity=".85"/>`,
      0,
      3.4,
    ),
  )

/**
 * The three crowns share one shape and differ only in their metal and shade.
 */
export const wallet = {
  '/static/res/pay/alibabapay.svg': channel('alipay', '#1677ff'),
  '/static/res/pay/wechatpay.svg': channel('wechatpay', '#09b45a'),
  '/static/res/pay/qqpay.svg': channel('qq', '#14a9f0'),
  '/static/res/icons/crown-gold.svg': crown('#ffc93f', '#f5a11c'),
  '/static/res/icons/crown-silver.svg': crown('#c9d3ea', '#9ba9cc'),
  '/static/res/icons/crown-bronze.svg': crown('#f0a873', '#d17d45'),
  '/static/res/icons/spark.svg': duotone('sparkles'),
  '/static/res/shouru.svg': line('arrow-down-left'),
  '/static/res/zhichu.svg': line('arrow-up-right'),
  '/static/res/fl.png': duotone('calendar-days'),
}
