/*
 * Manages folder shares for the signed-in developer and serves the public addresses behind them.
 * The handlers of `netdiskShares` work on one account's disk, while the routes of `netdiskLinks`
 * know only a key and search all disks for it. Both rely on `isValid`, so a share that is closed
 * or has run out is reported as invalid in the list and is no longer found by its address.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'
import { getMimeType } from 'hono/utils/mime'
import { isExtractCode, type NetdiskShareOperations } from '../../src/api/netdisk/netdisk'
import { DAY_MS } from '../../src/api/time'
import { ok, refuse, type Area } from '../handlers'
import type { World } from '../world'
import { diskOf, disks, newKey, type Entry, type Share } from './store'

/**
 * An hour is 1/24 of a day. `Infinity` stays infinite when multiplied and added, so such a share
 * remains later than any present moment.
 */
const DAYS: Record<string, number> = { '1h': 1 / 24, '1d': 1, '1w': 7, '1m': 30, forever: Infinity }

export const addressOf = ({ key }: Entry) => `/files/netdisk/${key}`

const isValid = (share: Share) => share.ends > Date.now()
/**
 * The form in which a share is sent: a path in place of the bare key, and `valid` in place of the
 * end time.
 */
const shown = (share: Share) => ({
  id: share.id,
  share_url: `/files/shares/${share.key}`,
  extract_code: share.extract_code,
  valid: isValid(share),
})

export const netdiskShares: Area<NetdiskShareOperations> = world => ({
  netdisk_share_list: ({ folder_id }, { account }) =>
    ok(
      diskOf(world, account)
        .shares.filter(share => share.folder_id === Number(folder_id))
        .map(shown),
    ),

  netdisk_share_create({ folder_id, expire_type, extract_code }, { account }) {
    const disk = diskOf(world, account)
    if (!isExtractCode(extract_code)) refuse('提取码须为2-16位字母数字')
    const ends = Date.now() + (DAYS[expire_type] ?? refuse('有效期不正确')) * DAY_MS
    const share = {
      id: ++disk.lastId,
      folder_id: disk.entry(folder_id, disk.folders).id,
      key: newKey(),
      extract_code,
      ends,
    }
    disk.shares.unshift(share)
    return ok(shown(share), '分享已创建')
  },

  netdisk_share_close({ id }, { account }) {
    const share = diskOf(world, account).shares.find(share => share.id === Number(id)) ?? refuse('分享不存在')
    // The end moves to the past and the share stays in the list, where it shows as not valid.
    share.ends = 0
    return ok(null, '分享已关闭')
  },
})

/**
 * The `html` template escapes plain strings and keeps nested `html` results as markup, so a text
 * and a form can both be passed as the body.
 */
const sharePage = (body: unknown) =>
  html`<!doctype html><meta charset="utf-8" /><meta name="viewport" content="width=device-width" />
    <title>文件夹分享</title>
    <body style="max-width: 30em; margin: auto; padding: 2em; font: 16px/2 sans-serif">
      ${body}
    </body>`

/**
 * A file with a download code is named without its address, as the page has no field for that
 * code.
 */
const fileLine = (file: Entry) =>
  file.download_code
    ? html`<li>${file.filename}（需要下载码）</li>`
    : html`<li><a href="${addressOf(file)}">${file.filename}</a></li>`

/** What the developer's users reach: a file by its direct link, a folder by its share. */
export const netdiskLinks = (world: World) =>
  new Hono()
    .get('/files/netdisk/:key', ({ req, notFound }) => {
      // The address holds no account, so the files of all disks are searched.
      const file = [...disks(world).values()].flatMap(disk => disk.files).find(({ key }) => key === req.param('key'))
      if (!file?.content) return notFound()
      // Noted before the body is sent, so a download broken off midway counts as well. The
      // statistics use these moments.
      file.downloads.push(Date.now())
      // The name is lowered for the type lookup, so `.APK` is treated like `.apk`, and an unknown
      // extension becomes plain bytes. Percent-encoding lets Chinese names into a header, which
      // cannot carry them directly. `nosniff` holds the browser to the declared type.
      return new Response(file.content, {
        headers: {
          'Content-Type': getMimeType(file.filename.toLowerCase()) ?? 'application/octet-stream',
          'Content-Length': String(file.content.size),
          // An uploaded page must never run at the app's own address.
          'Content-Disposition': `attachment; filename*=UTF-8''${encodeURIComponent(file.filename)}`,
          'Content-Security-Policy': 'sandbox',
          'X-Content-Type-Options': 'nosniff',
        },
      })
    })
    .get('/files/shares/:key', context => {
      // Goes through the disks until one has a valid share with this key. An unknown key and an
      // expired share both end in the same 404 after the loop.
      for (const disk of disks(world).values()) {
        const share = disk.shares.find(share => share.key === context.req.param('key') && isValid(share))
        if (!share) continue
        // The form has no action, so it sends the code to this same address as `?code=`. A missing
        // or wrong code shows the form again.
        if (share.extract_code !== (context.req.query('code') ?? ''))
          return context.html(
            sharePage(html`<form><input name="code" placeholder="请输入提取码" /> <button>提取</button></form>`),
          )
        // The contents are read at each visit, so files added after the sharing appear too. Those
        // in subfolders are listed flat, and the folders themselves are left out.
        const folder = disk.entry(share.folder_id)
        return context.html(
          sharePage(
            html`<h1>${folder.filename}</h1>
              <ul>
                ${disk
                  .branch(folder)
                  .filter(entry => entry.content)
                  .map(fileLine)}
              </ul>`,
          ),
        )
      }
      return context.html(sharePage('分享已关闭或过期'), 404)
    })
