import { beforeEach, expect, test, vi } from 'vitest'
import { writeServiceTime } from '@/api/time'
import { applyAiClientActions } from '@/pages/ai-assistant/actions/apply'
import { checkAction, type InputRequest } from '@/pages/ai-assistant/actions/check'
import { inputMessage, inputProblem } from '@/pages/ai-assistant/actions/texts'
import { storage } from '@/platform/storage'
import { loadFunctionStyles } from '@/utils/look/mine-layout'

const happened = vi.hoisted((): string[] => [])
vi.mock('@/utils/page/navigation', () => ({ push: async (route: string) => happened.push(route) > 0 }))

const setting = (name: string, value: unknown, more = {}) => ({
  action_id: `setting_${name}`,
  type: 'update_app_setting',
  setting: name,
  value,
  ...more,
})
const layout = (payload: object) => ({ action_id: 'layout_1234', type: 'update_mine_personalization', payload })
const navigation = (target: string) => ({ action_id: 'page_1234', type: 'navigate_app_page', payload: { target } })
const field = (key: string, more = {}) => ({ key, label: key, type: 'text', ...more })
const input = (...fields: object[]) => ({ action_id: 'input_1234', type: 'ai_input_request', title: '任务', fields })
const operation = (more = {}) => ({
  action_id: 'app_12345678',
  type: 'update_app',
  title: '',
  summary: '',
  payload: {},
  diff: [],
  dangerous: false,
  review_required: true,
  expires_at: writeServiceTime(Date.now() + 60_000),
  ...more,
})
const executed = { risk_level: 'high', auto_executed: true, execution_result: { ok: true } }

test.each([
  ['a switch as text', setting('notification', 'true'), undefined],
  ['an unknown key', setting('theme', 'dark', { extra: 1 }), undefined],
  ['an inherited name', setting('constructor', 'dark'), undefined],
  ['an unknown page', navigation('toString'), undefined],
  ['a function twice', layout({ function_order: ['kami', 'kami'] }), undefined],
  ["a function that is not the assistant's", layout({ function_order: ['wallet'] }), undefined],
  ['a style without a change', layout({ function_style: { function_key: 'kami', card_size: '' } }), undefined],
  ['six fields', input(...[...'abcdef'].map(key => field(key))), undefined],
  ['one option', input(field('a', { type: 'select', options: ['x'] })), undefined],
  ['a capital key', input(field('Name')), undefined],
  ["an operation by the service's clock", operation(), 'review'],
  ['an expired operation', operation({ expires_at: writeServiceTime(Date.now() - 1000) }), undefined],
  ['an operation that nobody is to review', operation({ review_required: false }), undefined],
  [
    'a risk with a short purpose',
    operation({ risk_level: 'high', danger_purpose: `ai_pending_action_${'a'.repeat(31)}` }),
    undefined,
  ],
  [
    'a risk with its purpose',
    operation({ force_review: true, danger_purpose: `ai_pending_action_${'a'.repeat(32)}` }),
    'review',
  ],
  ['what was executed, however it is told', operation({ ...executed, extra: 1 }), 'executed'],
  ['what claims to be executed without a result', operation({ auto_executed: true }), undefined],
  ['what the service could not do', operation({ execution_result: { ok: false } }), 'refused'],
])('checks %s', (_name, entry, kind) => {
  expect(checkAction(entry)?.kind).toBe(kind)
})

const host = {
  showAppActionCard: async () => happened.push('review') > 0,
  openInputCard: () => happened.push('input'),
  reloadPermissions() {},
}
const apply = (actions: object[], flow = new AbortController(), given = {}) =>
  applyAiClientActions(actions, { ...host, ...given }, flow.signal)

beforeEach(() => {
  happened.length = 0
  storage.clear()
  storage.set('user_token', 'mine')
})

test('reviews come first, then the input card, and another page last; four at most, and each once', async () => {
  const actions = [
    navigation('kami'),
    input(field('a')),
    operation(),
    setting('theme', 'dark'),
    setting('notification', false),
  ]
  expect(await apply(actions)).toEqual({ applied: 3, failed: 0, reviewedOperations: 1 })
  expect(await apply(actions)).toEqual({ applied: 0, failed: 0, reviewedOperations: 0 })
  expect(happened).toEqual(['review', 'input', '/pages/kami/kami', 'input'])
  expect([storage.get('theme_manual'), storage.get('setting_notification')]).toEqual(['dark', undefined])
})

test('a layout is changed whole or not at all', async () => {
  expect(
    await apply([layout({ function_order: ['kami'], function_style: { function_key: 'kami', card_size: 'huge' } })]),
  ).toEqual({ applied: 0, failed: 1, reviewedOperations: 0 })
  expect(storage.get('mine_function_keys')).toBeUndefined()
  await apply([layout({ function_style: { function_key: 'recharge', card_shape: 'pill' } })])
  expect(loadFunctionStyles().recharge).toEqual({ cardSize: 'tall', cardShape: 'pill' })
})

test('a stop ends what follows the open card', async () => {
  const flow = new AbortController()
  await apply([operation(), setting('theme', 'dark')], flow, { showAppActionCard: async () => Boolean(flow.abort()) })
  expect(storage.get('theme_manual')).toBeUndefined()
})

test('an input card names its first problem, and sends what was filled in', () => {
  const { request } = checkAction(input(field('name'), field('note', { required: false }))) as { request: InputRequest }
  expect(inputProblem(request, new Map([['name', ' ']]))).toBe('请填写「name」')
  expect(inputProblem(request, new Map([['name', 'x'.repeat(201)]]))).toBe('「name」内容过长')
  expect(inputMessage(request, new Map([['name', ' A ']]))).toContain(
    '任务：任务\n已填写的信息：\nname（name）：A\nnote（note）：（未填写）\n',
  )
})
