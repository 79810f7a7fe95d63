import { typedFen, writeYuan } from '../../src/api/money'
import { newApp } from '../apps/records'
import { appsOf, appStore, changeableApp, nextAppId } from '../apps/store'
import { ledgerOf } from '../wallet/ledger'
import type { Account, World } from '../world'
import { prepare, type Answer } from './operations'
import { newToken, type Desk } from './state'

export interface Question { text: string, world: World, account: Account, desk: Desk }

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

export const createApp: Skill = ({ text, world, account, desk }) => {
  if (!/(创建|新建).{0,12}应用/.test(text) || /^(如何|怎么)/.test(text)) return undefined
  const filled = (key: string) => new RegExp(`（${key}）：(?!（未填写）)(.+)`).exec(text)?.[1]
  const name = filled('name') ?? /[「“"](.+?)[」”"]/.exec(text)?.[1]
  if (!name) return { content: '好的，还需要你补充几项信息。', client_actions: [{ ...NEW_APP_FORM, action_id: `input_${newToken()}` }] }
  const [mode, note] = [filled('mode') ?? '付费', filled('note') ?? '']
  return prepare(desk, {
    type: 'create_app', risk: 'low', title: '创建应用', summary: `将为你创建应用「${name}」。`, target: name,
    diff: [{ field: '应用名称', old: '', new: name }, { field: '运营模式', old: '', new: mode }, ...note ? [{ field: '备注', old: '', new: note }] : []],
    run() {
      const app = newApp({ id: nextAppId(world), owner: account.uid, name, note, appkey: newToken() })
      app.kmset.switch = mode === '免费' ? 'n' : 'y'
      appStore(world).unshift(app)
      return `应用「${name}」已创建`
    },
  })
}

export const changeApp: Skill = ({ text, world, account, desk }) => {
  const app = appsOf(world, account).find(({ name }) => text.includes(name.split(' ')[0] ?? name))
  if (!app) return undefined
  const target = `${app.name}（ID ${app.id}）`
  const change = (changes: object, done: string) => () => {
    Object.assign(changeableApp(world, account, app.id), changes)
    return `「${app.name}」${done}`
  }

  const [, label, value] = /(版本|公告|备注)号?(?:改成|改为|设为)[：:\s]*(.+)/.exec(text) ?? []
  if (label && value) {
    const field = label === '版本' ? 'version' : label === '公告' ? 'appgg' : 'note'
    const diff = [{ field: label, old: app[field], new: value }]
    return prepare(desk, { type: 'update_app', risk: 'medium', title: `修改${label}`, summary: '', target, diff, run: change({ [field]: value }, `的${label}已修改`) })
  }
  const [verb] = /停用|启用|删除/.exec(text) ?? []
  if (!verb) return undefined
  const [deletes, active] = [verb === '删除', verb === '启用']
  return prepare(desk, {
    type: deletes ? 'recycle_app' : 'set_app_status', risk: 'high', title: deletes ? '移入回收站' : `${verb}应用`, summary: `将${verb}应用「${app.name}」。`, target,
    risk_reason: active ? undefined : '它的用户将立即无法登录',
    diff: [deletes ? { field: '位置', old: '应用列表', new: '回收站' } : { field: '应用状态', old: app.active, new: active }],
    run: change(deletes ? { deletedAt: Date.now() } : { active }, `已${verb}`),
  })
}

export const transfer: Skill = ({ text, world, account, desk }) => {
  const [, who, yuan = ''] = /给\s*(\S+?)\s*转账?\s*([\d.]+)/.exec(text) ?? []
  if (!who) return undefined
  const to = world.accounts.find(other => other !== account && !other.trouble && [other.user, other.name, String(other.uid)].includes(who))
  const amount = typedFen(yuan)
  if (!to || !amount) return { content: to ? '金额不正确，最多只能有两位小数。' : `没有找到可以收款的账号「${who}」，请核对账号或 UID。` }
  return prepare(desk, {
    type: 'balance_transfer', risk: 'high', title: '余额转账', summary: `从不可提现余额向 ${to.name} 转账 ¥${writeYuan(amount)}，实时到账。`, target: `${to.name}（${to.user}）`,
    diff: [{ field: '不可提现余额', old: `¥${writeYuan(account.rmb)}`, new: amount > account.rmb ? '余额不足' : `¥${writeYuan(account.rmb - amount)}` }],
    run() {
      ledgerOf(world).send({ from: account, to, amount, type: 'rmb', delay: 0 })
      return `已向 ${to.name} 转账 ¥${writeYuan(amount)}`
    },
  })
}
