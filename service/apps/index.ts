/*
 * Lists, adds, edits and switches applications and moves them to the recycle bin. Changes to an
 * existing one go through changeableApp, and the list comes from appsOf. Adding and editing share
 * fill, so the same rules hold for both. Replies carry what recordOf makes of a record, not the
 * record itself.
 */
import type { AppAddFields, AppListFields, AppOperations } from '../../src/api/apps/apps'
import { cardKeyStore } from '../card-keys'
import { keepPicture } from '../community/files'
import { ok, pageOf, refuse, type Area, type Received } from '../handlers'
import { newApp, recordOf, type DemoApp } from './records'
import { appsOf, appStore, changeableApp, nextAppId } from './store'

export { BIN_MS, type DemoApp } from './records'
export { appOf, appsOf, appStore, binnedAppsOf, changeableApp, purgeApps } from './store'

/**
 * Type '1' searches ids, '2' names, anything else both; method '2' wants the whole value,
 * otherwise a part is enough. So "1" finds ids 1 and 10, but with method '2' only id 1. A blank
 * keyword matches everything.
 */
function matches({ id, name }: DemoApp, { kw = '', search_type, search_method }: Received<AppListFields>) {
  const wanted = kw.trim().toLowerCase()
  const values = search_type === '1' ? [String(id)] : search_type === '2' ? [name] : [String(id), name]
  return (
    !wanted ||
    values.some(value =>
      search_method === '2' ? value.toLowerCase() === wanted : value.toLowerCase().includes(wanted),
    )
  )
}

/**
 * Fields left out are emptied, not kept, and a missing `active` or `switchauth` switches off. The
 * name is checked before the first change, so a refused edit leaves the application as it was.
 */
function fill(
  app: DemoApp,
  {
    name = '',
    img = '',
    version = '',
    appgg = '',
    note = '',
    version_info = '',
    switchauth,
    active,
  }: Received<AppAddFields>,
) {
  if (!name.trim()) refuse('应用名称不能为空')
  Object.assign(app, { name, img, version: version || '1.0', appgg, note, version_info, active: active === 'y' })
  app.kmset.switch = switchauth === 'y' ? 'y' : 'n'
}

export const apps: Area<AppOperations> = world => ({
  app_list(fields, { account }) {
    const found = appsOf(world, account).filter(app => matches(app, fields))
    // Without a page size the limit is the number found, so that all fit on one page.
    const { total, list } = pageOf(found, { page: fields.page, limit: fields.pagesize ?? String(found.length) })
    return ok({ total, list: list.map(recordOf) })
  },
  app_toggle({ id, field, value }, { account }) {
    const app = changeableApp(world, account, id)
    if (field !== 'active' && field !== 'switch' && field !== 'ipauth' && field !== 'logon_check_in')
      refuse('不支持的开关')
    // Without a value the switch flips from its present state, which recordOf gives for `active`
    // and the kmset entries alike.
    const on = value === undefined ? !recordOf(app)[field] : value === 'y'
    if (field === 'active') app.active = on
    else app.kmset[field] = on ? 'y' : 'n'
    return ok(null, '操作成功', { value: on })
  },
  app_delete({ id }, { account }) {
    // Only the time is noted. The record stays in the store, and restoring it means clearing that
    // time.
    changeableApp(world, account, id).deletedAt = Date.now()
    return ok(null, '已移入回收站')
  },
  app_add(fields, { account }) {
    const app = newApp({
      id: nextAppId(world),
      owner: account.uid,
      name: '',
      appkey: crypto.randomUUID().replaceAll('-', ''),
    })
    fill(app, fields)
    // Added only once fill has accepted the fields, so a refused name leaves no half-made
    // application behind.
    appStore(world).unshift(app)
    return ok(null, '添加成功')
  },
  app_edit(fields, { account }) {
    const app = changeableApp(world, account, fields.id)
    const {
      template = '',
      diy_template = '',
      qq = '',
      groupchat = '',
      Trial_mode = 'close',
      trial_kami = '',
      background = '',
    } = fields
    fill(app, fields)
    Object.assign(app, { template, diy_template, qq, groupchat, Trial_mode, trial_kami, background })
    const { keys, deleted } = cardKeyStore(world)
    // Card keys carry a copy of the name, so a renaming must reach them too, including the deleted
    // ones.
    for (const key of [...keys, ...deleted]) if (key.appid === app.id) key.appname = app.name
    return ok(null, '保存成功')
  },
  // Without its leading slash the path isn't matched by replyWithAddresses and reaches the form as
  // a path.
  app_upload: async (_fields, { account: _signedIn, file }) =>
    ok(null, '上传成功', { path: (await keepPicture(world, file)).slice(1) }),
})
