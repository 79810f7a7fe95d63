/*
 * Serves a page on which an order can be paid, at the path that `describeOrder` puts into
 * `pay_url`. GET shows the order; POST pays it through `payOrder`, which runs the order's
 * `deliver`, and then shows the same page in its paid state.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'
import { writeYuan } from '../../src/api/money'
import type { World } from '../world'
import { CHANNELS, orders, payOrder, type Order } from './orders'

/**
 * The `html` tag escapes plain strings and inserts the results of other `html` calls as they are,
 * so markup must be passed in as such a result.
 */
const page = (content: unknown) =>
  html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>演示收银台</title>
      <style>
        :root {
          color-scheme: light dark;
          font:
            16px/1.6 system-ui,
            sans-serif;
          text-align: center;
        }
        main {
          max-width: 340px;
          margin: 14vh auto;
        }
        h1 {
          margin: 0;
          font-size: 44px;
        }
        p {
          margin: 8px;
          opacity: 0.7;
        }
        button {
          width: 100%;
          height: 50px;
          margin-top: 14px;
          border: 0;
          border-radius: 14px;
          background: #8882;
          color: inherit;
          font: inherit;
          font-weight: 600;
        }
        form button {
          margin-top: 32px;
          background: #4a63f5;
          color: #fff;
        }
      </style>
      <main>${content}</main>
    </html>`

/**
 * The form names no action, so it posts to the page's own address, and `orderid` stays in the
 * query for the lookup.
 */
const counter = ({ subject, pay_type, amount, trade_no, paid }: Order) =>
  html` <p>${subject} · ${CHANNELS[pay_type]}</p>
    <h1>¥${writeYuan(amount)}</h1>
    <p>订单号：${trade_no}</p>
    ${paid ? html`<h2>支付成功</h2>` : html`<form method="post"><button>确认支付</button></form>`}
    <button onclick="window.close()">${paid ? '返回应用' : '暂不支付'}</button>
    <p>演示收银台，不会产生真实扣款</p>`

/** Stands for the outside page where an order is paid, or left. */
export const payPage = (world: World) =>
  new Hono().on(['GET', 'POST'], '/other/submit.php', context => {
    const order = orders(world).find(({ trade_no }) => trade_no === context.req.query('orderid'))
    if (!order) return context.html(page(html`<h2>订单不存在</h2>`), 404)
    // Comes before the page is built, which reads `paid`. Sending the form again delivers nothing
    // more.
    if (context.req.method === 'POST') payOrder(order)
    return context.html(page(counter(order)))
  })
