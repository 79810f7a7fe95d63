/*
 * Answers the requests about an app's interfaces: listing, opening, renewing, switching, noting,
 * configuring and deleting them, plus prices and documentation from the catalogue. A handler first
 * finds its items through `one` or `many`, which also check the account's right to the app, then
 * changes the shared state of `interfaceStore`. Paid steps run in a fixed order: check, `pay`,
 * then change, so a payment that throws leaves the interfaces as they were. The code counts on
 * `refuse` not returning.
 */
import {
  PERIODS,
  readInterfaceConfig,
  type InterfaceListFields,
  type InterfaceOperations,
  type Period,
} from '../../src/api/apps/interfaces'
import { writeYuan } from '../../src/api/money'
import { readJson, readList, readNumber } from '../../src/api/read'
import { DAY_MS } from '../../src/api/time'
import { appOf, changeableApp } from '../apps'
import { CRYPTO_TYPES } from '../apps/ciphers'
import { ok, pageOf, refuse, type Area, type Received } from '../handlers'
import { pay } from '../wallet/books'
import type { Account, World } from '../world'
import { CATALOGUE, pricesOf } from './catalogue'
import { docOf } from './docs'
import { interfaceStore, newInterface, recordOf, type OpenedInterface } from './store'

export { interfaceStore } from './store'

/**
 * Days added to the end date, separate from the price: a year adds 365 days but costs ten months.
 */
const DAYS: Record<Period, number> = { month: 30, season: 90, year: 365 }

const kindOf = (id: string) => CATALOGUE.find(kind => kind.id === Number(id)) ?? refuse('接口不存在')
const openedFor = (world: World, appid: number) => interfaceStore(world).opened.filter(item => item.appid === appid)
const sum = (amounts: number[]) => amounts.reduce((all, amount) => all + amount, 0)

/**
 * Tells whether an opened interface passes the list's filters. Several words are alternatives: one
 * that matches is enough, and no words at all let everything through.
 */
function matches(
  { id, note, total, active }: OpenedInterface,
  { kw = '', use, type, method }: Received<InterfaceListFields>,
) {
  // Zero, empty or missing means no filter; `2` asks for the active ones and another number for
  // the inactive ones.
  if (Number(use) && active !== (use === '2')) return false
  // Splits at line breaks and at both the Western and the Chinese comma. Blank pieces are dropped,
  // as an empty word would be contained in every value.
  const words = kw
    .split(/[\n,，]/)
    .map(word => word.trim())
    .filter(Boolean)
  // Type `2` searches the call total, anything else the id and the note. With method `0` the word
  // `100` does not find id 1001, as the whole value must be equal; otherwise a part is enough.
  const values = type === '2' ? [String(total)] : [String(id), note]
  return (
    !words.length || words.some(word => values.some(value => (method === '0' ? value === word : value.includes(word))))
  )
}

/**
 * Finds one opened interface and checks the account against the app that holds it. The default
 * check is the one for changes; a handler that just reads passes `appOf` instead.
 */
function one(world: World, account: Account, id: string | number, reach = changeableApp) {
  const item = interfaceStore(world).opened.find(item => item.id === Number(id)) ?? refuse('接口不存在或已删除')
  reach(world, account, item.appid)
  return item
}

function many(world: World, account: Account, ids: string) {
  // The set removes repeated ids, so `[1003,1003]` is renewed and charged once. The whole list is
  // resolved before a caller changes anything, so one bad id stops the batch with nothing done.
  const items = [...new Set(readList(readJson(ids), readNumber))].map(id => one(world, account, id))
  return items.length ? items : refuse('请先选择接口')
}

function remove(world: World, gone: OpenedInterface[]) {
  const state = interfaceStore(world)
  // Compares objects and not ids, so `gone` has to hold the very items taken from this store. No
  // money is moved.
  state.opened = state.opened.filter(item => !gone.includes(item))
  return ok(null, '删除成功')
}

/** All of them for their first month, or none. */
function open(world: World, account: Account, appid: string, ids: string[]) {
  const app = changeableApp(world, account, appid)
  // Repeats are removed after the lookup, because `3` and `03` lead to the same catalogue object.
  // An unknown id refuses the whole request.
  const kinds = [...new Set(ids.map(kindOf))]
  const taken = openedFor(world, app.id).find(item => kinds.includes(item.kind))
  if (taken) refuse(`「${taken.kind.name}」已开通`)
  // Comes after the checks on what is already open and before the list changes, with a single
  // payment for all kinds together.
  pay(world, account, sum(kinds.map(kind => pricesOf(kind).monthly)), {
    bz: `开通接口：${kinds.map(kind => kind.name).join('、')}`,
  })
  const state = interfaceStore(world)
  // The new ones go to the front in the order chosen, with rising ids: two kinds opened after id
  // 1020 become 1021 and 1022.
  state.opened.unshift(...kinds.map(kind => newInterface(++state.lastId, app.id, kind)))
  return ok(null, '开通成功')
}

function renew(world: World, account: Account, items: OpenedInterface[], xftime: string) {
  // An own-property check, since a plain lookup would also find inherited names such as
  // `constructor`.
  const period = Object.hasOwn(PERIODS, xftime) ? (xftime as Period) : refuse('续费时长不正确')
  const { label, price } = PERIODS[period]
  // Kinds renewed for nothing count as zero. A season of `kmlogon` and `kmrecharge` costs 810 + 0
  // fen.
  const cost = sum(items.map(({ kind }) => (kind.longfree ? 0 : pricesOf(kind)[price])))
  pay(world, account, cost, { bz: `接口续费${label}：${items.map(({ kind }) => kind.name).join('、')}` })
  // Time is added to the later of the old end and now. With a month bought, an interface that has
  // 10 days left gets 40, and one that ended 10 days ago gets 30. Free ones have no end, and `&&=`
  // leaves them so.
  for (const item of items) item.endsAt &&= Math.max(item.endsAt, Date.now()) + DAYS[period] * DAY_MS
  return ok(null, `已续费 ${items.length} 个接口，共 ${writeYuan(cost)} 元`)
}

export const interfaces: Area<InterfaceOperations> = world => ({
  jklist_get(fields, { account }) {
    const app = appOf(world, account, fields.appid)
    const all = openedFor(world, app.id)
    const { total, list } = pageOf(
      all.filter(item => matches(item, fields)),
      fields,
    )
    // Compared with all opened ones and not with the filtered list, or a search would make opened
    // kinds appear unopened.
    const unopened = CATALOGUE.filter(kind => !all.some(item => item.kind === kind)).map(
      ({ id, name, desc, api_path }) => ({ id, name, desc, api_path }),
    )
    // A missing or zero limit counts as 10, and an empty list still has one page: 23 items at 10 a
    // page give 3.
    return ok({
      opened: list.map(recordOf),
      unopened,
      total,
      totalPages: Math.ceil(total / (Number(fields.limit) || 10)) || 1,
      app_name: app.name,
    })
  },
  jk_active({ id }, { account }) {
    const item = one(world, account, id)
    item.active = !item.active
    return ok(null, '操作成功', { active: Number(item.active) })
  },
  jk_del: ({ id }, { account }) => remove(world, [one(world, account, id)]),
  jk_note_edit({ id, note = '' }, { account }) {
    // A note that is too long is refused before the assignment takes place, so the old one stays.
    // The length counts UTF-16 units.
    one(world, account, id).note = note.length <= 255 ? note : refuse('备注不能超过255个字符')
    return ok(null, '保存成功')
  },
  // Sets the state where `jk_active` flips it, so a repeated request changes nothing. Any value
  // but `y` switches off.
  jk_batch_active({ ids, active }, { account }) {
    for (const item of many(world, account, ids)) item.active = active === 'y'
    return ok(null)
  },
  jk_batch_del: ({ ids }, { account }) => remove(world, many(world, account, ids)),
  jk_config_get: ({ id }, { account }) => ok({ ...one(world, account, id, appOf).config, crypto_types: CRYPTO_TYPES }),
  jk_config_save(fields, { account }) {
    const item = one(world, account, fields.id)
    const config = readInterfaceConfig(fields)
    if (!CRYPTO_TYPES.some(({ value }) => value === config.mi_type)) refuse('不支持的加密类型')
    if (!/^\d+$/.test(config.mi_time.trim())) refuse('时间必须是非负整数')
    // The configuration is replaced as a whole, and only after both checks have passed.
    item.config = config
    return ok(null, '保存成功')
  },
  jk_doc: ({ api_path }, { account: _signedIn }) =>
    ok(docOf(CATALOGUE.find(kind => kind.api_path === api_path) ?? refuse('接口文档不存在'), world.origin)),
  // Prices leave here in yuan: 300 fen a month gives 3, 8.1 and 30.
  jk_price({ proid }, { account: _signedIn }) {
    const kind = kindOf(proid)
    const { monthly, season, year } = pricesOf(kind)
    return ok({
      monthly: monthly / 100,
      season: season / 100,
      year: year / 100,
      free: !monthly,
      longfree: kind.longfree ?? false,
    })
  },
  jk_add: ({ appid, proid }, { account }) => open(world, account, appid, [proid]),
  // Takes ids separated by commas, unlike the other batch requests, which send a JSON list. An
  // empty text becomes id 0, which no kind has, and is refused.
  jk_batch_add: ({ appid, ids = '' }, { account }) => open(world, account, appid, ids.split(',')),
  jk_xf: ({ id, xftime }, { account }) => renew(world, account, [one(world, account, id)], xftime),
  jk_batch_xf: ({ ids, xftime }, { account }) => renew(world, account, many(world, account, ids), xftime),
})
