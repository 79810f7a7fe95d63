/*
 * Answers a developer's requests about the end users of their applications: listing, single
 * actions, saving, batches and the rules of an application. Changes first find their target
 * through changeableUser or changeableApp, then work on the list and rules that endUserStore
 * holds. Users are altered in place, while removing some replaces the list. Values arrive as text
 * and are parsed before the record they belong to is written.
 */
import type { EndUserOperations, UserSaveFields } from '../../src/api/apps/end-users'
import { typedFen } from '../../src/api/money'
import { readJson, readList, readNumber } from '../../src/api/read'
import { appOf, appsOf, changeableApp } from '../apps'
import { ok, pageOf, refuse, type Area, type Received } from '../handlers'
import type { Account, World } from '../world'
import { changeOf, endMoment, wholeNumber } from './changes'
import { endUsersOf, endUserStore, nowInSeconds, recordOf, rulesOf, type EndUser } from './store'

export { endUsersOf, endUserStore } from './store'

const SUPPORT = { fen_check_supported: true, vip_check_supported: true }

/**
 * Anything other than exactly 'y' counts as 'n', a missing value included.
 */
const yesOrNo = (value?: string) => (value === 'y' ? 'y' : 'n')
const password = (text = '') => (text && text.length <= 100 ? text : refuse('请输入100字符以内的密码'))

/** `appid` 0 stands for any of the developer's applications. */
function changeableUser(world: World, account: Account, appid: string, uid: string | number) {
  // The search covers only the developer's own users, so a uid from someone else's application
  // gets the same refusal as one that doesn't exist.
  const user =
    endUsersOf(world, account).find(user => user.uid === Number(uid) && [0, user.appid].includes(Number(appid))) ??
    refuse('用户不存在或无权限')
  // The result is dropped, so this serves as a check. It takes the user's own appid because the
  // requested one may be 0.
  changeableApp(world, account, user.appid)
  return user
}

function remove(world: World, gone: readonly EndUser[]) {
  const state = endUserStore(world)
  // Compares by identity, so gone must hold the very objects from the store. The assignment puts a
  // new array in place; a reference kept to the old one would still contain the removed users.
  state.users = state.users.filter(user => !gone.includes(user))
}

function add(world: World, appid: number, { user, name, qq, pic, pwd }: Received<UserSaveFields>) {
  const state = endUserStore(world)
  if (!/^[\w@.-]{1,64}$/.test(user)) refuse('账号格式不正确')
  // A login is unique within one application, regardless of case: Leo101 collides with leo101, but
  // may exist again under another appid.
  if (state.users.some(other => other.appid === appid && other.user.toLowerCase() === user.toLowerCase()))
    refuse('该账号已存在')
  const { zsvip, zsban } = rulesOf(world, appid)
  // A rule of 0 gives 0, which means unset, and not an expiry at this very second. A rule of
  // '259200' gives an expiry 3 days from now.
  const gift = (seconds: string) => Number(seconds) && nowInSeconds() + Number(seconds)
  // Goes to the front because the list is kept newest first. password(pwd) stands first in the
  // literal, so a refused password ends the request before lastUid is raised.
  state.users.unshift({
    pwd: password(pwd),
    uid: ++state.lastUid,
    appid,
    user,
    name,
    qq,
    pic,
    vip: gift(zsvip),
    ban: gift(zsban),
    fen: 0,
    rmb: 0,
    status: 'y',
    online: false,
    fen_check: 'n',
    vip_check: 'n',
    ban_notice: '',
    registeredAt: Date.now(),
  })
}

/** Every field is taken as it comes, points and balance too. */
function edit(world: World, user: EndUser, fields: Received<UserSaveFields>) {
  const { name, qq, pic, ban_notice } = fields
  // Parsed before the user is written, so a bad deduction value can't leave a half-saved edit
  // behind.
  const rules = {
    login_fen_deduct: wholeNumber(fields.login_fen_deduct),
    login_fen_deduct_interval: wholeNumber(fields.login_fen_deduct_interval),
  }
  // The literal is evaluated in full before Object.assign copies anything, so a refusal in any of
  // its fields leaves the user as it was.
  Object.assign(user, {
    name,
    qq,
    pic,
    ban_notice,
    fen: wholeNumber(fields.fen, '积分必须为非负整数'),
    rmb: typedFen(fields.rmb) ?? refuse('余额最多保留两位小数'),
    status: yesOrNo(fields.status),
    fen_check: yesOrNo(fields.fen_check),
    vip: endMoment(fields.vip),
    ban: endMoment(fields.ban),
  })
  // These two values belong to the application, so saving one user changes them for all users of
  // that application.
  Object.assign(rulesOf(world, user.appid), rules)
}

export const endUsers: Area<EndUserOperations> = world => ({
  app_user_apps: (_fields, { account }) =>
    ok({ list: appsOf(world, account).map(({ id, name }) => ({ id, name })), ...SUPPORT }),
  appuser_list({ appid, page, pagesize, keyword = '' }, { account }) {
    // A missing or 0 appid means no filter; any other number has to pass appOf first.
    const only = Number(appid) ? appOf(world, account, appid).id : 0
    const wanted = keyword.trim().toLowerCase()
    const matches = ({ uid, name, user, qq }: EndUser) =>
      [String(uid), name, user, qq].some(text => text.toLowerCase().includes(wanted))
    const { total, list } = pageOf(
      endUsersOf(world, account).filter(user => (!only || user.appid === only) && matches(user)),
      { page, limit: pagesize },
    )
    // Only the rows of this page become records. Each looks up its own application, since an
    // unfiltered list mixes several.
    return ok({ total, list: list.map(user => recordOf(world, user, appOf(world, account, user.appid))), ...SUPPORT })
  },
  appuser_action(fields, { account }) {
    const user = changeableUser(world, account, fields.appid, fields.uid)
    const { action } = fields
    if (action === 'delete') remove(world, [user])
    else if (action === 'reset_password') user.pwd = password(fields.pwd)
    else if (action === 'fen_check' || action === 'vip_check') user[action] = yesOrNo(fields.value)
    else changeOf(fields)(user)
    // An action without an entry here yields undefined, which makes ok use its default message.
    const said: Record<string, string> = {
      delete: '用户已删除',
      reset_password: '密码已重置',
      activate: '账号已激活',
      deactivate: '账号已封禁',
    }
    return ok(null, said[action])
  },
  appuser_save(fields, { account }) {
    const app = changeableApp(world, account, fields.appid)
    if (!fields.name?.trim()) refuse('请输入昵称')
    // A missing uid or 0 asks for a new user.
    const adding = !Number(fields.uid)
    if (adding) add(world, app.id, fields)
    else edit(world, changeableUser(world, account, fields.appid, fields.uid), fields)
    return ok(null, adding ? '添加成功' : '保存成功')
  },
  appuser_batch(fields, { account }) {
    // The set drops repeated uids; without it, a user listed twice would have points added twice.
    const uids = new Set(readList(readJson(fields.uids), readNumber))
    // Every uid is resolved before the first change, so one unknown uid refuses the whole batch.
    const users = [...uids].map(uid => changeableUser(world, account, fields.appid, uid))
    if (!users.length) refuse('请先选择用户')
    // Apart from delete, a batch takes only the actions that changeOf knows; reset_password or
    // fen_check end in its refusal. changeOf(fields) runs once, before the loop.
    if (fields.action === 'delete') remove(world, users)
    else users.forEach(changeOf(fields))
    return ok(null, `已${fields.action === 'delete' ? '删除' : '处理'} ${users.length} 个用户`)
  },
  app_user_config_get({ appid }, { account }) {
    const { zsvip, zsban, ban_notice } = rulesOf(world, appOf(world, account, appid).id)
    return ok({ zsvip, zsban, ban_notice })
  },
  app_user_config_save({ appid, zsvip, zsban, ban_notice = '' }, { account }) {
    const rules = rulesOf(world, changeableApp(world, account, appid).id)
    const seconds = (text: string) => String(wholeNumber(text, '赠送时间必须是非负整数'))
    // Merges into the stored rules, so the login deduction values stay as they are. Both gifts are
    // parsed before the merge, and a refusal of either changes nothing.
    Object.assign(rules, { zsvip: seconds(zsvip), zsban: seconds(zsban), ban_notice })
    return ok(null, '保存成功')
  },
})
