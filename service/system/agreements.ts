/*
 * Serves two short HTML pages, for the user agreement and the privacy policy, built from one
 * template that differs only in the title.
 */
import { Hono } from 'hono'

const page = (
  title: string,
) => `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><body style="margin:24px;font:15px/1.8 sans-serif;color:#151926;background:#fff">
<h1>${title}</h1><p>这里是本地演示服务。正式的${title}由您所连接的服务提供。</p>`

export const agreements = new Hono()
  .get('/agreement.php', ({ html }) => html(page('用户协议')))
  .get('/user/agreement.php', ({ html }) => html(page('隐私政策')))
