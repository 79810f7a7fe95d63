/*
 * Builds the assistant data that an account starts with in the demonstration: conversations,
 * official messages and memories. The conversations are dated back from now, so they look recent
 * whenever they are made. They pass through readSnapshot, as saved ones do, and the set of known
 * answers is then collected from its result.
 */
import { readOfficialMessage, readSnapshot } from '../../src/api/assistant/conversations'
import { readList } from '../../src/api/read'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import type { Account, World } from '../world'
import { appsAdvice, LOGIN_ADVICE, securityAdvice } from './advice'
import type { Desk } from './state'

const clock = (moment: number) => writeServiceTime(moment).slice(11, 16)

/**
 * Texts alternate between the two sides, beginning with the user's. Ids are nine seconds apart and
 * carry their place, so the second message gets at + 9000 followed by -de1; the displayed time is
 * the same for all.
 */
function conversation(id: string, title: string, at: number, texts: string[]) {
  const messages = texts.map((content, place) => ({
    id: `${at + place * 9000}-de${place}`,
    role: place % 2 ? 'assistant' : 'user',
    content,
    time: clock(at),
  }))
  return {
    id: `conversation_demo_${id}`,
    title,
    titleSource: texts.length ? 'ai' : 'default',
    createdAt: at,
    updatedAt: at,
    messages,
  }
}

/** A few earlier conversations, one of them joined by the operators, and an empty one to begin with. */
export function demoDesk(world: World, account: Account, now = Date.now()): Partial<Desk> {
  const fresh = conversation('new', '新对话', now - 60_000, [])
  const trouble = conversation('login', '卡密登录失败排查', now - DAY_MS, [
    '有用户说登录不了，卡密：NV8K2M7QX4，手机号 13800138000，该怎么排查？',
    LOGIN_ADVICE,
  ])
  const { activeConversationId, conversations } = readSnapshot({
    activeConversationId: fresh.id,
    conversations: [
      fresh,
      trouble,
      conversation('apps', '我的应用概览', now - 3 * DAY_MS, ['我有哪些应用？', appsAdvice(world, account)]),
      conversation('safe', '安全接入验证接口', now - 9 * DAY_MS, ['如何安全地接入验证接口？', securityAdvice()]),
    ],
  })
  // Both official messages are anchored to the second message, the assistant's reply, and are
  // timed ten minutes after the conversation.
  const joined = {
    role: 'official',
    conversationId: trouble.id,
    anchorMessageId: trouble.messages[1]?.id,
    time: clock(now - DAY_MS + 600_000),
  }
  // Recording the sample answers as given lets them be shared, since conversation_share_create
  // leaves out assistant text that isn't in this set. The official ids count up from 1 because the
  // list's length is reported as the latest id.
  return {
    version: 1,
    snapshot: { activeConversationId, conversations },
    answers: new Set(conversations.flatMap(({ messages }) => messages.flatMap(({ answerVersions }) => answerVersions))),
    official: readList(
      [
        {
          ...joined,
          id: 1,
          officialId: 1,
          content: '你好，我是值班工程师。今天 14:00 前后有一个节点短暂异常，现已恢复，请让用户重试。',
        },
        {
          ...joined,
          id: 2,
          officialId: 2,
          messageType: 'card',
          cardTitle: '建议检查账号安全',
          content: '开启危险操作验证后，清空、转账等操作都需要二次确认。',
          buttonText: '去看看',
          actionUrl: '/pages/settings/account-security',
        },
      ],
      readOfficialMessage,
    ),
    memories: [
      { id: 1, type_label: '偏好', title: '示例代码用 Lua', content: '给出接入示例时优先使用 Lua，并带上中文注释。' },
      {
        id: 2,
        type_label: '任务状态',
        title: '影音助手 3.3 发版',
        content: '计划周五发布，发布前需要更新公告并开启强制更新。',
      },
    ],
  }
}
