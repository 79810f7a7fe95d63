/*
 * Answers a chat message by matching words in it. The text is offered to a list of skills in turn;
 * a skill returns undefined when the message isn't its concern, and the first reply ends the
 * search. If none takes it, advise picks a text to read, with the help text as the last resort.
 * Replies may carry client actions for the app to perform, and memories are kept on the account's
 * desk.
 */
import { appsOf } from '../apps/store'
import { refuse } from '../handlers'
import { appsAdvice, balanceAdvice, HELP, keysAdvice, LOGIN_ADVICE, securityAdvice, SETUP_ADVICE } from './advice'
import type { Answer } from './operations'
import { newToken, type Desk } from './state'
import { changeApp, checkIn, createApp, handOver, tidyBin, transfer, type Question, type Skill } from './work'

const SETTINGS: [RegExp, setting: string, value: string | boolean, done: string][] = [
  [/深色|夜间/, 'theme', 'dark', '切换到深色模式'],
  [/浅色/, 'theme', 'light', '切换到浅色模式'],
  [/跟随系统/, 'theme', 'auto', '让主题跟随系统'],
  [/关闭通知/, 'notification', false, '关闭通知'],
  [/开启通知/, 'notification', true, '开启通知'],
  [/关闭(背景)?音乐/, 'music', false, '关闭背景音乐'],
  [/(开启|播放)(背景)?音乐/, 'music', true, '播放背景音乐'],
  [/系统浏览器/, 'browser_mode', 'system', '改用系统浏览器打开链接'],
  [/内置浏览器/, 'browser_mode', 'builtin', '改用内置浏览器打开链接'],
]

/**
 * Order decides when several words fit: 打开应用回收站 contains both 回收站 and 应用, and goes to the recycle
 * bin because that entry comes first.
 */
const PAGES = {
  首页: 'home',
  个人中心: 'mine',
  账号安全: 'account_security',
  登录设备: 'login_devices',
  设置: 'settings',
  签到: 'checkin',
  回收站: 'app_recycle',
  应用: 'apps',
  卡密: 'kami',
  通知: 'notifications',
  工单: 'workorders',
  充值: 'recharge',
  转账: 'balance_transfer',
  收支: 'income_records',
  小卖铺: 'shop',
  活动: 'activity',
  网盘: 'netdisk',
  代理: 'agents',
  文档: 'developer_docs',
}

const FUNCTIONS = { 卡密: 'kami', 应用: 'app', 充值: 'recharge', 签到: 'signin', 网盘: 'netdisk', 设置: 'setting' }

/**
 * Gives the first pair whose word occurs in the text, or an empty array, so callers can
 * destructure it and test for undefined.
 */
const named = (table: Record<string, string>, text = '') =>
  Object.entries(table).find(([word]) => text.includes(word)) ?? []

const steer: Skill = ({ text }) => {
  const settings = SETTINGS.filter(([words]) => words.test(text))
  // What follows the verb is searched, so a page merely mentioned earlier in the message opens
  // nothing.
  const [page, target] = named(PAGES, /(?:打开|带我去)(.+)/.exec(text)?.[1])
  if (!settings.length && !page) return undefined
  return {
    content: `好的，这就为你${[...settings.map(({ 3: done }) => done), ...(page ? [`打开${page}页面`] : [])].join('，并')}。`,
    client_actions: [
      ...(page ? [{ action_id: `page_${newToken()}`, type: 'navigate_app_page', payload: { target } }] : []),
      ...settings.map(([, setting, value]) => ({
        action_id: `setting_${newToken()}`,
        type: 'update_app_setting',
        setting,
        value,
      })),
    ],
  }
}

const arrange: Skill = ({ text }) => {
  const [name, key] = named(FUNCTIONS, text)
  if (!key || !/个人中心.*最前/.test(text)) return undefined
  // The set drops the second mention of the chosen key: for 签到 the order becomes signin, kami,
  // app, recharge, netdisk, setting.
  const payload = {
    function_order: [...new Set([key, ...Object.values(FUNCTIONS)])],
    function_style: { function_key: key, card_size: 'wide' },
  }
  return {
    content: `已把 **${name}** 放到个人中心的最前面，并换成了横向卡片。`,
    client_actions: [{ action_id: `mine_${newToken()}`, type: 'update_mine_personalization', payload }],
  }
}

export function keepMemory({ memories }: Desk, title: string, content: string) {
  // Counting rows would clash after a deletion: with ids 2 and 3 left, the length plus one gives 3
  // again, while the highest id plus one gives 4. An empty list starts at 1.
  const id = memories.reduce((highest, memory) => Math.max(highest, Number(memory.id)), 0) + 1
  memories.unshift({ id, type_label: '偏好', title, content })
  return id
}

const remember: Skill = ({ text, desk }) => {
  const content = /记住[，：:,\s]*(.+)/s.exec(text)?.[1]
  if (!content) return undefined
  if (!desk.memoryEnabled) return { content: '**跨会话记忆** 现在是关闭的，打开后我才能记住它。' }
  const memory = {
    action_id: `memory_${newToken()}`,
    memory_type: 'preference',
    type_label: '偏好',
    title: [...content].slice(0, 14).join(''),
    content,
  }
  // Under review nothing is stored yet; that waits for a call to memory_save. Otherwise keepMemory
  // stores it while the reply is being built, and its id goes out with the action.
  return desk.memoryReview
    ? {
        content: '好的，你确认后我就记下来。',
        client_actions: [{ ...memory, type: 'propose_memory', requires_confirmation: true }],
      }
    : {
        content: '记下了，之后的对话我都会留意。',
        client_actions: [{ ...memory, type: 'memory_auto_saved', memory_id: keepMemory(desk, memory.title, content) }],
      }
}

function advise({ text, world, account }: Question) {
  // Specific questions come before broad ones: 卡密登录失败 also contains 卡密, and would get the key
  // counts if that test ran first.
  if (/登录.*(失败|不了)|排查/.test(text)) return LOGIN_ADVICE
  if (/接入|接口|加密/.test(text)) return securityAdvice(appsOf(world, account)[0]?.id)
  if (/创建|配置/.test(text)) return SETUP_ADVICE
  if (text.includes('卡密')) return keysAdvice(world, account)
  if (/余额|账户/.test(text)) return balanceAdvice(account)
  return text.includes('应用') ? appsAdvice(world, account) : HELP
}

/** A few rules stand in for the real assistant. */
export function answer(question: Question): Answer {
  if (question.text.includes('模拟故障')) refuse('模型服务繁忙，请稍后重试')
  // What is to be remembered may itself contain words that other skills act on, so remember has to
  // come first.
  for (const skill of [remember, createApp, tidyBin, handOver, changeApp, transfer, checkIn, arrange, steer]) {
    const found = skill(question)
    if (found) return found
  }
  // The caller keeps the whole reply as lastAnswer, added opening included, so asking a third time
  // gives the plain text again.
  const content = advise(question)
  // Asked again, it shouldn't sound like a recording.
  return { content: question.desk.lastAnswer === content ? `我又核对了一遍。\n\n${content}` : content }
}

/**
 * The first match wins, so 创建一个应用 is titled as creation and not as application management.
 */
const TOPICS: [RegExp, string][] = [
  [/排查|登录/, '卡密登录问题排查'],
  [/接入|接口/, '验证接口接入建议'],
  [/创建|新建/, '创建与配置应用'],
  [/转账|余额/, '账户与余额'],
  [/卡密/, '卡密情况'],
  [/应用/, '应用管理'],
]

export const titleFor = (question: string) =>
  TOPICS.find(([words]) => words.test(question))?.[1] ?? [...question].slice(0, 12).join('')
