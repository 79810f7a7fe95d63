/*
 * Lets a developer manage the resellers under his account and what they have been given. Where a
 * uid is passed, the handler first resolves it with resellerOf, which refuses a reseller of
 * another owner. Two kinds of value move here: quota points, taken from account.daili when a level
 * is bought, and money in fen, passed between the account's wallet books and the reseller's kmrmb.
 * Checks that can refuse come before the changes, because nothing here rolls back.
 */
import { readFen, writeYuan } from '../../src/api/money'
import {
  AGENT_LEVELS,
  levelPoints,
  readAgent,
  readAgentGlobalConfig,
  readOwnPrices,
  RechargeAction,
  type ResellerOperations,
} from '../../src/api/resellers/resellers'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { earn, pay } from '../wallet/books'
import {
  addReseller,
  appsFor,
  inviteCodeOf,
  resellerOf,
  resellersOf,
  resellerStore,
  setPassword,
  spendPoints,
  type Reseller,
} from './store'

/**
 * Forms send the level as text, so it is compared as a number. An unknown level refuses, which
 * lets callers read name, value or points from the result directly.
 */
const levelOf = (power: string | number) =>
  AGENT_LEVELS.find(({ value }) => value === Number(power)) ?? refuse('代理等级不正确')

/**
 * The balance is held in fen and leaves as yuan text. An empty permission stands for every
 * application, the same reading that appsFor gives it.
 */
const recordOf = (reseller: Reseller) =>
  readAgent({
    ...reseller,
    kmrmb: writeYuan(reseller.kmrmb),
    power_name: reseller.permission ? '指定应用' : '全部应用',
    level_name: levelOf(reseller.power).name,
  })

export const resellers: Area<ResellerOperations> = world => ({
  app_agent_list({ appid, kw = '', search_type, search_method, ...paging }, { account }) {
    const wanted = kw.trim().toLowerCase()
    function matches({ uid, user, qq }: Reseller) {
      // search_type is a position in this array counted from 1: 1 is the uid, 2 the user name, 3
      // the QQ number, and 0 or nothing searches all three. Reordering the array would change what
      // the form searches.
      const values = [String(uid), user.toLowerCase(), qq].filter(
        (_, place) => !Number(search_type) || place + 1 === Number(search_type),
      )
      return !wanted || values.some(value => (search_method === '2' ? value === wanted : value.includes(wanted)))
    }
    const found = resellersOf(world, account).filter(
      reseller =>
        matches(reseller) && (!Number(appid) || appsFor(world, reseller).some(({ id }) => id === Number(appid))),
    )
    return ok({ ...pageOf(found.map(recordOf), paging), daili: account.daili, invitecode: inviteCodeOf(account) })
  },
  app_agent_add({ user, pwd, qq, power, proid, permission }, { account }) {
    addReseller(world, account, {
      user: user.trim(),
      pass: pwd,
      qq: qq.trim(),
      power: levelOf(power).value,
      proid: Number(proid),
      permission,
    })
    return ok({ daili: account.daili }, '添加成功')
  },
  app_agent_edit({ uid, pwd, power, permission, custom_price_enable, ...rest }, { account }) {
    const reseller = resellerOf(world, account, uid)
    const prices = readOwnPrices(rest)
    // Written as a negated >= so that NaN from unreadable text is refused too; a plain < 0 would
    // let it through.
    if (Object.values(prices).some(price => !(Number(price) >= 0))) refuse('价格必须是合法非负数字')
    if (pwd && pwd.length < 6) refuse('密码至少6位')
    // Only the difference between the levels is charged: from a level of 10 points to one of 30
    // takes 20, and the way back returns 20. This is the last step that can refuse, so a refused
    // edit leaves the reseller untouched.
    spendPoints(account, levelOf(power).points - levelPoints(reseller.power))
    if (pwd) setPassword(world, reseller, pwd)
    Object.assign(reseller, prices, {
      power: Number(power),
      permission,
      custom_price_enable: Number(custom_price_enable),
    })
    return ok({ daili: account.daili }, '保存成功')
  },
  app_agent_toggle({ uid, status }, { account }) {
    resellerOf(world, account, uid).status = Number(status)
    return ok(null)
  },
  app_agent_delete({ uid }, { account }) {
    const reseller = resellerOf(world, account, uid)
    const state = resellerStore(world)
    // What is left of his balance returns to the developer before the record disappears.
    earn(world, account, reseller.kmrmb, { action: '退款', bz: `删除代理 ${reseller.user}，退回余额` })
    state.resellers = state.resellers.filter(other => other !== reseller)
    return ok(null, '删除成功')
  },
  app_agent_recharge({ uid, actdo, rmb }, { account }) {
    const reseller = resellerOf(world, account, uid)
    // Unreadable text becomes -1, so the one check below refuses it along with negative amounts.
    // Zero passes, which allows setting a balance to nothing.
    const amount = readFen(rmb) ?? -1
    if (amount < 0) refuse('请输入有效金额')
    // A signed change in fen. Setting 50.00 on a balance of 86_850 gives 5_000 - 86_850 = -81_850,
    // so 818.50 goes back to the developer. A change of 0 survives the ?? and only an unknown
    // action refuses.
    const change =
      { [RechargeAction.add]: amount, [RechargeAction.deduct]: -amount, [RechargeAction.set]: amount - reseller.kmrmb }[
        Number(actdo)
      ] ?? refuse('操作类型不正确')
    if (reseller.kmrmb + change < 0) refuse('代理余额不足')
    // The developer's side moves first, so a refusal by the books leaves the reseller's balance as
    // it was.
    if (change > 0) pay(world, account, change, { bz: `为代理 ${reseller.user} 加款` })
    else earn(world, account, -change, { action: '退款', bz: `从代理 ${reseller.user} 扣回` })
    reseller.kmrmb += change
    return ok(null, `操作成功，代理余额 ¥${writeYuan(reseller.kmrmb)}`)
  },
  app_agent_reset_pass({ uid, pwd }, { account }) {
    setPassword(world, resellerOf(world, account, uid), pwd)
    return ok(null, '重置成功')
  },
  app_agent_global_config_get: (_fields, { account }) =>
    ok(resellerStore(world).configs.get(account.uid) ?? readAgentGlobalConfig({})),
  app_agent_global_config_save(fields, { account }) {
    resellerStore(world).configs.set(account.uid, readAgentGlobalConfig(fields))
    return ok(null, '保存成功')
  },
})
