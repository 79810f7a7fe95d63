/*
 * Turns the raw entries of an assistant's answer into typed actions, or into undefined when
 * anything about them is off. checkAction picks a check by the entry's type from a table, and
 * entries of other types are treated as operations on applications. The small predicates at the
 * top narrow unknown values, and the checks build on them with fixed lists of pages, settings and
 * functions. An operation yields one of three results: already executed, refused by the service,
 * or waiting for the user's review. Apart from comparing an expiry with the clock, the checks have
 * no effects of their own.
 */
import { isRecord, readFields, readList, readText, recordReader } from '@/api/read'
import { readServiceTime } from '@/api/time'
import type { AppSettings } from '@/utils/app/settings'
import { functionShapeOptions, functionSizeOptions, type FunctionKey } from '@/utils/look/mine-layout'

/** The pages that the assistant may open. */
const TARGETS = {
  home: '/pages/index/index',
  mine: '/pages/mine/mine',
  settings: '/pages/settings/settings',
  account_security: '/pages/settings/account-security',
  login_devices: '/pages/settings/login-devices',
  checkin: '/pages/qiandao/qiandao',
  apps: '/pages/app-list/app-list',
  app_recycle: '/pages/app-list/recycle',
  kami: '/pages/kami/kami',
  notifications: '/pages/notification/notification',
  workorders: '/pages/workorder/list',
  recharge: '/pages/recharge/recharge',
  balance_transfer: '/pages/transfer/transfer',
  income_records: '/pages/record/record',
  shop: '/pages/shop/shop',
  activity: '/pages/discover/activity',
  netdisk: '/pages/netdisk/netdisk',
  agents: '/pages/agent-list/agent-list',
  // Documentation belongs to an interface, and interfaces to an application.
  developer_docs: '/pages/jklist/jklist',
}
export type AiNavigationTarget = keyof typeof TARGETS

/**
 * Typed over the keys of AppSettings, so a setting added there doesn't compile until its values
 * are listed here.
 */
const SETTING_VALUES: { [Name in keyof AppSettings]: AppSettings[Name][] } = {
  theme: ['auto', 'dark', 'light'],
  notification: [true, false],
  music: [true, false],
  browser_mode: ['builtin', 'system'],
}
const FUNCTIONS: FunctionKey[] = [
  'recharge',
  'kami',
  'app',
  'app-recycle',
  'record',
  'transfer',
  'rename',
  'invite',
  'shop',
  'activity',
  'workorder',
  'signin',
  'netdisk',
  'notification',
  'agent',
  'setting',
  'logout',
]

export interface InputField {
  /**
   * Identifies the field's value, so it has to differ from the other keys of the same request.
   */
  key: string
  label: string
  type: 'text' | 'textarea' | 'select'
  placeholder: string
  required: boolean
  options: string[]
}
export interface InputRequest {
  title: string
  description: string
  fields: InputField[]
}

const readReview = recordReader({
  action_id: '',
  title: '',
  summary: '',
  target: '',
  risk_reason: '',
  danger_purpose: '',
  expires_at: '',
})

/** What a review card shows: an operation that the service has prepared, or with `memory` something to remember. */
export interface Review extends ReturnType<typeof readReview> {
  diff: { field: string; old: unknown; new: unknown }[]
  dangerous: boolean
  /**
   * Tells that the service sent an execution result along, whatever that result says.
   */
  hasResult: boolean
  memory?: { memory_type: string; title: string; content: string }
}

/** A validated action of an answer. */
export type AiClientAction =
  | { kind: 'setting'; setting: keyof AppSettings; value: AppSettings[keyof AppSettings] }
  | { kind: 'navigation'; route: string }
  | { kind: 'layout'; order?: FunctionKey[]; style?: { key: FunctionKey; cardSize?: string; cardShape?: string } }
  | { kind: 'remembered' }
  | { kind: 'review'; review: Review }
  | { kind: 'input'; request: InputRequest }
  | { kind: 'executed'; dangerous: boolean }
  | { kind: 'refused'; error: string }

type Entry = Record<string, unknown>
type Check = (entry: Entry) => AiClientAction | undefined

/** `required` and `optional` are space-separated key names. */
function hasExactKeys(value: unknown, required: string, optional = ''): value is Entry {
  // With an empty `required` the split gives one empty name, which the `!key` test below lets
  // pass. Trimming keeps such a name out of the allowed keys when there are others.
  const allowed = `${required} ${optional}`.trim().split(' ')
  return (
    isRecord(value) &&
    Object.keys(value).every(key => allowed.includes(key)) &&
    required.split(' ').every(key => !key || key in value)
  )
}

/**
 * The cast only satisfies the compiler. The comparison is strict, so the text 'true' doesn't match
 * the value true.
 */
const isOneOf = <Value>(value: unknown, values: readonly Value[]): value is Value => values.includes(value as Value)
/**
 * Compares with the table's own keys, so an inherited name such as 'constructor' isn't accepted.
 */
const isKeyOf = <Table extends object>(value: unknown, table: Table): value is keyof Table =>
  isOneOf(value, Object.keys(table))
const matches = (value: unknown, shape: RegExp): value is string => typeof value === 'string' && shape.test(value)
/**
 * Both bounds are inclusive.
 */
const isList = (value: unknown, least: number, most: number): value is unknown[] =>
  Array.isArray(value) && value.length >= least && value.length <= most
const allDiffer = (values: unknown[]) => new Set(values).size === values.length

/**
 * Needs 8 to 100 letters, digits, underscores or hyphens. Ids are remembered after an action, so
 * they have to be usable as such.
 */
export const isActionId = (value: unknown) => matches(value, /^[\w-]{8,100}$/)

/**
 * The part after the prefix has 8 characters or more. Since applyAiClientActions also wants
 * isActionId, which allows 100 in all, at most 93 can follow the 7 of the prefix.
 */
const isMemory = ({ action_id, memory_type }: Entry) =>
  matches(action_id, /^memory_[\w-]{8,100}$/) && isOneOf(memory_type, ['preference', 'task_state', 'long_term'])

function checkOrder(order: unknown) {
  // A partial order is accepted, but an empty one, a repeated key or an unknown key rejects the
  // whole list.
  return isList(order, 1, FUNCTIONS.length) && allDiffer(order) && order.every(key => isOneOf(key, FUNCTIONS))
    ? order
    : undefined
}

function checkStyle(style: unknown) {
  if (!hasExactKeys(style, 'function_key', 'card_size card_shape') || !isOneOf(style.function_key, FUNCTIONS))
    return undefined
  const cardSize = functionSizeOptions.find(({ value }) => value === style.card_size)?.value
  const cardShape = functionShapeOptions.find(({ value }) => value === style.card_shape)?.value
  // One wrong value spoils the style: a known size with an unknown shape is rejected, not applied
  // by half. A style with neither is rejected as well.
  const isWrong = (style.card_size && !cardSize) || (style.card_shape && !cardShape) || !(cardSize ?? cardShape)
  return isWrong ? undefined : { key: style.function_key, cardSize, cardShape }
}

function checkField(field: unknown): InputField | undefined {
  if (!hasExactKeys(field, 'key label type', 'placeholder required options')) return undefined
  const { key, type, options } = field
  // A key has 1 to 30 characters and begins with a lowercase letter.
  if (!matches(key, /^[a-z][a-z\d_]{0,29}$/) || !isOneOf(type, ['text', 'textarea', 'select'] as const))
    return undefined
  // A choice needs 2 to 8 options, all of them text. The options of other field types aren't
  // checked here.
  if (type === 'select' && !(isList(options, 2, 8) && options.every(option => typeof option === 'string')))
    return undefined
  // Only an explicit false makes a field optional; leaving `required` out makes it required.
  return {
    key,
    type,
    label: readText(field.label),
    placeholder: readText(field.placeholder),
    required: field.required !== false,
    options: readList(options, readText),
  }
}

/**
 * The property names are the entry types. Each check also limits the entry's keys, so an
 * unexpected key rejects the entry.
 */
const CHECKS = {
  update_app_setting(entry) {
    const { setting, value } = entry
    if (!hasExactKeys(entry, 'action_id type setting value', 'label storage_key') || !isKeyOf(setting, SETTING_VALUES))
      return undefined
    // The value is looked up in the list of its own setting, so true passes for music but not for
    // theme.
    return isOneOf<AppSettings[keyof AppSettings]>(value, SETTING_VALUES[setting])
      ? { kind: 'setting', setting, value }
      : undefined
  },
  navigate_app_page(entry) {
    const { payload } = entry
    if (
      !hasExactKeys(entry, 'action_id type payload', 'title summary diff dangerous expires_at target execution_policy')
    )
      return undefined
    // The answer names a target and the route comes from the table, so a path written in the
    // answer is never opened.
    return hasExactKeys(payload, 'target') && isKeyOf(payload.target, TARGETS)
      ? { kind: 'navigation', route: TARGETS[payload.target] }
      : undefined
  },
  update_mine_personalization(entry) {
    const { payload } = entry
    if (!hasExactKeys(entry, 'action_id type payload', 'title summary dangerous requires_confirmation'))
      return undefined
    if (!hasExactKeys(payload, '', 'function_order function_style')) return undefined
    const [order, style] = [checkOrder(payload.function_order), checkStyle(payload.function_style)]
    const passed = [order, style].filter(Boolean).length
    // Each key of the payload must have passed. With a valid order and a wrong style, 1 passed of
    // 2 keys, and nothing is applied; an empty payload fails on 0.
    return passed && passed === Object.keys(payload).length ? { kind: 'layout', order, style } : undefined
  },
  memory_auto_saved(entry) {
    // Empty text becomes 0 and other text may become NaN; both fail the test for a positive
    // integer below.
    const id = Number(readText(entry.memory_id))
    const fits =
      hasExactKeys(entry, 'action_id type memory_type title content memory_id', 'type_label') && isMemory(entry)
    return fits && Number.isInteger(id) && id > 0 ? { kind: 'remembered' } : undefined
  },
  propose_memory(entry) {
    if (!hasExactKeys(entry, 'action_id type memory_type title content requires_confirmation', 'type_label dangerous'))
      return undefined
    // A proposal has to ask for confirmation explicitly, since saving it depends on the user's
    // agreement.
    if (!isMemory(entry) || entry.requires_confirmation !== true || entry.dangerous === true) return undefined
    const memory = {
      memory_type: readText(entry.memory_type),
      title: readText(entry.title),
      content: readText(entry.content),
    }
    // The fixed summary and the target come after the spread, so they win over anything the entry
    // says under those names.
    const shown = readReview({
      ...entry,
      summary: 'AI 建议保存这项信息，用于后续对话。只有你确认后才会保存。',
      target: memory.title,
    })
    // The content appears as the new value of a single change, which lets the review card show
    // memories and operations alike.
    const diff = [{ field: readText(entry.type_label, '记忆'), old: '', new: memory.content }]
    return { kind: 'review', review: { ...shown, diff, dangerous: false, hasResult: false, memory } }
  },
  ai_input_request(entry) {
    if (!hasExactKeys(entry, 'action_id type title fields', 'description') || !isList(entry.fields, 1, 5))
      return undefined
    const fields = readList(entry.fields, checkField)
    // Rejected fields shorten the list. One bad field of three leaves 2 < 3, and the whole request
    // is dropped, since a form lacking a question would mislead.
    if (fields.length < entry.fields.length || !allDiffer(fields.map(({ key }) => key))) return undefined
    return {
      kind: 'input',
      request: { title: readText(entry.title), description: readText(entry.description), fields },
    }
  },
} satisfies Record<string, Check>

const OPERATION_KEYS =
  'target risk_reason risk_level force_review execution_mode review_required requires_confirmation auto_executed execution_result danger_purpose'

const checkOperation: Check = entry => {
  // Entries whose type isn't in CHECKS end up here, and only ids beginning with app_ go further.
  if (!matches(entry.action_id, /^app_/)) return undefined
  const result = readFields(entry.execution_result)
  // Any one of the three signs is enough to make the operation dangerous.
  const dangerous = entry.risk_level === 'high' || entry.force_review === true || entry.dangerous === true
  // Accept an executed action even if its other fields are odd: reported as failed, a transfer would be requested
  // again.
  if (entry.auto_executed === true && result.ok === true) return { kind: 'executed', dangerous }

  if (
    !hasExactKeys(entry, 'action_id type title summary payload diff dangerous expires_at', OPERATION_KEYS) ||
    !entry.payload ||
    !Array.isArray(entry.diff)
  )
    return undefined
  const diff = readList(entry.diff, change =>
    hasExactKeys(change, 'field old new') && typeof change.field === 'string'
      ? { field: change.field, old: change.old, new: change.new }
      : undefined,
  )
  // The user has to see every change before agreeing, so one malformed change rejects the
  // operation.
  if (diff.length < entry.diff.length) return undefined
  // Tested before the review conditions, because a refused operation has nothing left to confirm
  // but still owes the user its reason.
  if (result.ok === false) return { kind: 'refused', error: readText(result.error, '操作未完成') }

  const review = { ...readReview(entry), diff, dangerous, hasResult: Boolean(entry.execution_result) }
  // An operation that claims to have run but brought no ok result gets no card, as confirming it
  // could run it twice.
  const waits =
    entry.auto_executed !== true &&
    (dangerous || entry.review_required === true || entry.requires_confirmation === true)
  // A dangerous operation needs a well-formed purpose, because the review card passes it on when
  // it requests the danger ticket.
  const canBeProved = !dangerous || /^ai_pending_action_[\da-f]{32}$/.test(review.danger_purpose)
  // An expiry that can't be read counts as 0, which is long past, so the operation is rejected.
  return waits && canBeProved && (readServiceTime(review.expires_at) ?? 0) > Date.now()
    ? { kind: 'review', review }
    : undefined
}

/** Undefined for an entry that fails any check. */
export const checkAction: Check = entry =>
  isKeyOf(entry.type, CHECKS) ? CHECKS[entry.type](entry) : checkOperation(entry)
