/*
 * Serves the web page behind a share link. The `share` query parameter is looked up as a token
 * among the assistant store's pages; a live entry is rendered message by message, and anything
 * else becomes a 404 page. Both outcomes use the same template. Hono's `html` tag escapes the
 * plain strings put into it, so titles and message texts can't add markup of their own.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'
import type { World } from '../world'
import { assistantStore } from './state'

export const SHARE_PATH = '/other/chat.php'

const page = (title: string, content: unknown) =>
  html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title}</title>
      <style>
        :root {
          color-scheme: light dark;
          font:
            15px/1.6 system-ui,
            sans-serif;
        }
        main {
          max-width: 640px;
          margin: 32px auto;
          padding: 0 12px;
        }
        p {
          margin: 4px 0 20px;
          padding: 12px 16px;
          border-radius: 14px;
          background: #8882;
          overflow-wrap: anywhere;
          white-space: pre-wrap;
        }
      </style>
      <main>
        <h1>${title}</h1>
        ${content}
      </main>
    </html>`

/** The public page of a shared conversation. */
export const sharedPages = (world: World) =>
  new Hono().get(SHARE_PATH, context => {
    const shared = assistantStore(world).pages.get(context.req.query('share') ?? '')
    // An unknown token and an expired page get the same answer. Expiry is tested here on reading,
    // and this handler leaves the entry in the store.
    if (!shared || shared.expires < Date.now()) return context.html(page('分享已失效', ''), 404)
    return context.html(
      page(
        shared.title,
        shared.messages.map(
          ({ role, content }) =>
            html`<b>${role === 'user' ? '我' : shared.name}</b>
              <p>${content}</p>`,
        ),
      ),
    )
  })
