/*
 * Turns a developer's chat message into an answer or a prepared operation. A skill matches the
 * text with regular expressions and returns undefined when the message isn't for it, a plain
 * `content` answer when something is missing or impossible, or the result of `prepare`. What is
 * prepared carries a preview for the developer and a `run` callback that makes the change. Because
 * `run` may be called well after the first checks, several callbacks look up their records again.
 */
import { typedFen, writeYuan } from '../../src/api/money'
import { newApp, type DemoApp } from '../apps/records'
import { appsOf, appStore, binnedAppsOf, changeableApp, nextAppId, purgeApps } from '../apps/store'
import { transferApp } from '../apps/transfers'
import { refuse } from '../handlers'
import { signToday } from '../rewards/check-in'
import { checkinFigures, RULES } from '../rewards/check-in-book'
import { ledgerOf } from '../wallet/ledger'
import type { Account, World } from '../world'
import { prepare, type Answer } from './operations'
import { newToken, type Desk } from './state'

export interface Question {
  text: string
  world: World
  account: Account
  desk: Desk
}

/** Answers the questions that it understands. */
export type Skill = (question: Question) => Answer | undefined

const NEW_APP_FORM = {
  type: 'ai_input_request',
  title: '创建应用',
  description: '先填基本信息，其余配置之后都能再改。',
  fields: [
    { key: 'name', label: '应用名称', type: 'text', placeholder: '例如：截图助手' },
    { key: 'mode', label: '运营模式', type: 'select', options: ['付费', '免费'] },
    { key: 'note', label: '备注', type: 'textarea', placeholder: '只有你自己看得到', required: false },
  ],
}

/**
 * Compares just the first word of an app's name, so "截图助手 Pro" is found by a text that says
 * "截图助手". If several apps fit, the first in the list wins.
 */
const namedApp = (apps: DemoApp[], text: string) => apps.find(({ name }) => text.includes(name.split(' ')[0] ?? name))
const targetOf = ({ name, id }: DemoApp) => `${name}（ID ${id}）`

/**
 * The account must be named exactly, by user name, display name or UID. The asker and accounts
 * with `trouble` are passed over, as if they didn't exist.
 */
const receiverOf = ({ world, account }: Question, who: string) =>
  world.accounts.find(
    other => other !== account && !other.trouble && [other.user, other.name, String(other.uid)].includes(who),
  )

export const createApp: Skill = ({ text, world, account, desk }) => {
  // Questions that begin with 如何 or 怎么 ask how it is done, so they are left alone although they
  // mention creating an app.
  if (!/(创建|新建).{0,12}应用/.test(text) || /^(如何|怎么)/.test(text)) return undefined
  // Reads one field of a submitted form: "（name）：截图助手" gives "截图助手" for the key `name`. The
  // look-ahead skips fields marked （未填写）, and the dot stops at the line's end, so the next field
  // isn't swallowed.
  const filled = (key: string) => new RegExp(`（${key}）：(?!（未填写）)(.+)`).exec(text)?.[1]
  const name = filled('name') ?? /[「“"](.+?)[」”"]/.exec(text)?.[1]
  // Without a name from the form or from quotation marks, the form goes out under a fresh action
  // id, and nothing is prepared yet.
  if (!name)
    return {
      content: '好的，还需要你补充几项信息。',
      client_actions: [{ ...NEW_APP_FORM, action_id: `input_${newToken()}` }],
    }
  const [mode, note] = [filled('mode') ?? '付费', filled('note') ?? '']
  return prepare(desk, {
    type: 'create_app',
    risk: 'low',
    title: '创建应用',
    summary: `将为你创建应用「${name}」。`,
    target: name,
    diff: [
      { field: '应用名称', old: '', new: name },
      { field: '运营模式', old: '', new: mode },
      ...(note ? [{ field: '备注', old: '', new: note }] : []),
    ],
    // The id is taken when the operation runs, not when it is prepared, so apps created in between
    // are counted.
    run() {
      const app = newApp({ id: nextAppId(world), owner: account.uid, name, note, appkey: newToken() })
      app.kmset.switch = mode === '免费' ? 'n' : 'y'
      appStore(world).unshift(app)
      return `应用「${name}」已创建`
    },
  })
}

export const changeApp: Skill = ({ text, world, account, desk }) => {
  const app = namedApp(appsOf(world, account), text)
  if (!app) return undefined
  const target = targetOf(app)
  // Makes the `run` callback. It fetches the app again by id at that moment, so `changeableApp`
  // judges its state then rather than when the message was written.
  const change = (changes: object, done: string) => () => {
    Object.assign(changeableApp(world, account, app.id), changes)
    return `「${app.name}」${done}`
  }

  // "版本号改成 2.1" gives the label 版本 and the value "2.1"; the value reaches to the end of the line.
  // Without a match the empty array leaves both undefined, and the verbs below get their turn.
  const [, label, value] = /(版本|公告|备注)号?(?:改成|改为|设为)[：:\s]*(.+)/.exec(text) ?? []
  if (label && value) {
    const field = label === '版本' ? 'version' : label === '公告' ? 'appgg' : 'note'
    const diff = [{ field: label, old: app[field], new: value }]
    return prepare(desk, {
      type: 'update_app',
      risk: 'medium',
      title: `修改${label}`,
      summary: '',
      target,
      diff,
      run: change({ [field]: value }, `的${label}已修改`),
    })
  }
  const [verb] = /停用|启用|删除/.exec(text) ?? []
  if (!verb) return undefined
  // Deleting merely sets `deletedAt`, which `tidyBin` can clear again; the other two verbs set
  // `active`.
  const [deletes, active] = [verb === '删除', verb === '启用']
  return prepare(desk, {
    type: deletes ? 'recycle_app' : 'set_app_status',
    risk: 'high',
    title: deletes ? '移入回收站' : `${verb}应用`,
    summary: `将${verb}应用「${app.name}」。`,
    target,
    risk_reason: active ? undefined : '它的用户将立即无法登录',
    diff: [
      deletes ? { field: '位置', old: '应用列表', new: '回收站' } : { field: '应用状态', old: app.active, new: active },
    ],
    run: change(deletes ? { deletedAt: Date.now() } : { active }, `已${verb}`),
  })
}

export const transfer: Skill = question => {
  const { text, world, account, desk } = question
  // "给 test01 转账 12.5" gives "test01" and "12.5". The amount stays text until `typedFen` has read
  // it, and a zero or unreadable one is turned down below.
  const [, who, yuan = ''] = /给\s*(\S+?)\s*转账?\s*([\d.]+)/.exec(text) ?? []
  if (!who) return undefined
  const to = receiverOf(question, who)
  const amount = typedFen(yuan)
  if (!to || !amount)
    return { content: to ? '金额不正确，最多只能有两位小数。' : `没有找到可以收款的账号「${who}」，请核对账号或 UID。` }
  // The preview subtracts from the balance as it is now. With ¥10 and a transfer of ¥12 it shows
  // 余额不足 instead of a negative sum.
  return prepare(desk, {
    type: 'balance_transfer',
    risk: 'high',
    title: '余额转账',
    summary: `从不可提现余额向 ${to.name} 转账 ¥${writeYuan(amount)}，实时到账。`,
    target: `${to.name}（${to.user}）`,
    diff: [
      {
        field: '不可提现余额',
        old: `¥${writeYuan(account.rmb)}`,
        new: amount > account.rmb ? '余额不足' : `¥${writeYuan(account.rmb - amount)}`,
      },
    ],
    run() {
      ledgerOf(world).send({ from: account, to, amount, type: 'rmb', delay: 0 })
      return `已向 ${to.name} 转账 ¥${writeYuan(amount)}`
    },
  })
}

export const handOver: Skill = question => {
  const { text, world, account, desk } = question
  // The receiver's name ends at a space, a Chinese comma or a full stop, so words after it don't
  // become part of it.
  const [app, who] = [namedApp(appsOf(world, account), text), /转让给\s*([^\s，。]+)/.exec(text)?.[1]]
  if (!app || !who) return undefined
  const to = receiverOf(question, who)
  if (!to) return { content: `没有找到可以接收的账号「${who}」，请核对账号或 UID。` }
  return prepare(desk, {
    type: 'transfer_app',
    risk: 'high',
    title: '应用转让',
    summary: `将把「${app.name}」实时转让给 ${to.name}。`,
    target: targetOf(app),
    risk_reason: '转让后你将无法再管理它',
    diff: [{ field: '所有者', old: account.name, new: `${to.name}（${to.user}）` }],
    // The app is looked up by id once more, because it may have changed hands or state since the
    // preview.
    run: () =>
      `「${transferApp(world, account, to, changeableApp(world, account, app.id), 0).app_name}」已转让给 ${to.name}`,
  })
}

export const tidyBin: Skill = ({ text, world, account, desk }) => {
  const [verb] = /恢复|永久删除|清空回收站/.exec(text) ?? []
  const binned = binnedAppsOf(world, account)
  // Emptying the bin concerns everything in it, so an app name that happens to occur in the text
  // must not narrow it down.
  const app = verb === '清空回收站' ? undefined : namedApp(binned, text)
  // 恢复 without a binned app may mean something else, so another skill can have the message. The
  // two deleting verbs go on and get an explanation below.
  if (!verb || (!app && verb === '恢复')) return undefined
  const apps = app ? [app] : verb === '清空回收站' ? binned : []
  if (!apps.length)
    return { content: binned.length ? '回收站里没有这个应用，只有移入回收站的应用才能永久删除。' : '回收站是空的。' }
  const [restores, what] = [verb === '恢复', app ? `「${app.name}」` : `回收站里的 ${apps.length} 个应用`]
  return prepare(desk, {
    type: restores ? 'restore_app' : app ? 'purge_app' : 'clear_app_recycle',
    risk: 'high',
    title: app ? `${verb}应用` : verb,
    summary: `将${restores ? '恢复' : '永久删除'}${what}。`,
    target: app ? targetOf(app) : '应用回收站',
    risk_reason: restores ? undefined : '删除后无法找回',
    diff: apps.map(({ name }) => ({ field: name, old: '回收站', new: restores ? '应用列表' : '永久删除' })),
    run() {
      // `apps` was fixed at preparation. If one of them has left the bin since, the whole
      // operation is refused; apps binned later are not in the list and stay untouched, so what
      // happens matches the preview.
      if (!apps.every(one => binnedAppsOf(world, account).includes(one))) refuse('回收站已有变动，请重新发起')
      if (app && restores) app.deletedAt = undefined
      else purgeApps(world, apps)
      return `${what}已${restores ? '恢复' : '永久删除'}`
    },
  })
}

export const checkIn: Skill = ({ text, world, account, desk }) => {
  // The text has to begin with the request, apart from words such as 请 or 帮我. "如何签到" therefore
  // isn't taken for an order to check in.
  if (!/^(请|帮我|替我|我要|今天)*签到/.test(text)) return undefined
  if (checkinFigures(world, account).doneToday) return { content: '你今天已经签到过了，明天再来吧。' }
  return prepare(desk, {
    type: 'daily_checkin',
    risk: 'high',
    title: '每日签到',
    summary: `签到需要 ¥${writeYuan(RULES.fee)}，奖励随机。`,
    target: account.name,
    risk_reason: '会扣除费用，也可能抽到惩罚',
    diff: [{ field: '今日签到', old: '未签到', new: '已签到' }],
    run() {
      signToday(world, account)
      return '今天的签到已完成'
    },
  })
}
