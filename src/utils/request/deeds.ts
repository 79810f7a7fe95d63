import type { FieldsOf, OperationName } from '@/api/operations'
import { CardKeyBatchAction } from '@/api/keys/card-keys'

/** What a request does, and to whom or what. */
export interface Deed {
  name: string
  /** Empty for everything within the scope. */
  targets: string[]
  /** The application, group or reseller that it concerns. One that is missing may be any. */
  scope: Record<string, unknown>
}

/** A deed with all that is sent, to tell the very same from the like. That may hold a password: never store it. */
export interface SentDeed extends Deed {
  fields: string
}

/** Amounts, remarks and filters don't count: who changes them may still mean the same deed. */
type Meaning = readonly [name: string, targets?: readonly unknown[], scope?: Deed['scope']] | undefined

/** Ids come joined by commas or as a JSON array, in any order. */
const idsOf = (list = '') => list.match(/\d+/g) ?? []

const { addTimeToAll, subtractTimeFromAll } = CardKeyBatchAction
/** The chosen keys' ids are sent along also when all keys are meant. */
const keysOf = ({ aid, ids }: { aid: number; ids?: string }) =>
  aid === addTimeToAll || aid === subtractTimeFromAll ? [] : idsOf(ids)

/** Who is activated, banned or checked twice is none the worse for it. */
function userFigure(action: string, uids: unknown[]): Meaning {
  const [, kind] = /^(.*)_(add|sub|extend|reduce)$/.exec(action) ?? []
  return kind ? [`end users' ${kind}`, uids] : undefined
}

/** Everything that must not run twice by accident. Operations that do the same share a name. */
const DEEDS = {
  kami_add: ({ appid }) => ['new keys', [appid]],
  kami_import: ({ appid }) => ['imported keys', [appid]],
  kami_regmachine: ({ appid, mac }) => ['registration code', [mac], { appid }],
  kami_batch_edit: fields => ['key time', keysOf(fields), { appid: fields.export_appid }],
  app_agent_kami_batch: fields => ['key time', keysOf(fields), { reseller: fields.agent_uid }],
  kami_private_data_add: ({ appid, title }) => ['key template', [title], { appid }],
  kami_device_add: ({ appid, device_code, ban_ip }) => ['ban', [device_code || ban_ip], { appid }],
  kami_device_addtime: ({ id }) => ['ban time', [id]],
  kami_device_batch: ({ ids }) => ['ban time', idsOf(ids)],

  jk_add: ({ appid, proid }) => ['new interface', [proid], { appid }],
  jk_batch_add: ({ appid, ids }) => ['new interface', idsOf(ids), { appid }],
  jk_xf: ({ id }) => ['interface renewal', [id]],
  jk_batch_xf: ({ ids }) => ['interface renewal', idsOf(ids)],
  app_add: ({ name }) => ['application', [name]],
  app_cloud_function_add: ({ appid, function_name }) => ['cloud function', [function_name], { appid }],
  appuser_save: ({ appid, user }) => ['end user', [user], { appid }],
  appuser_batch: ({ action, uids }) => userFigure(action, idsOf(uids)),
  appuser_action: ({ action, uid }) => userFigure(action, [uid]),

  app_agent_add: ({ user }) => ['reseller', [user]],
  app_agent_recharge: ({ uid }) => ["reseller's balance", [uid]],

  uppower: () => ['membership'],
  app_lh_buy: ({ id }) => ['listed number', [id]],
  app_lh_custom_buy: ({ number }) => ['custom number', [number]],
  app_lh_renew: ({ id }) => ['number renewal', [id]],
  app_shop_buy: ({ goods_id }) => ['goods', [goods_id]],
  app_sponsor_submit: () => ['sponsorship'],
  app_recharge_card: ({ card_code }) => ['recharge card', [card_code]],
  netdisk_buy_storage: () => ['storage'],
  netdisk_share_create: ({ folder_id }) => ['share', [folder_id]],
  farm_buy_coin: () => ['farm coins'],
  draw_activity_gift: ({ activity_id }) => ['draw', [activity_id]],
  chat_red_packet_send: ({ chat_type, chat_id, receiver_uid }) => [
    `red packet, ${chat_type}`,
    [chat_id ?? receiver_uid],
  ],

  renameAccount: ({ user }) => ['account name', [user]],
  group_create: ({ name }) => ['group', [name]],
  group_manage: ({ group_id, title }) => ['group notice', [title], { group_id }],
  chat_info_action: ({ title }) => ['room notice', [title]],
  report_submit: ({ target_uid }) => ['report', [target_uid]],
  workorder_add: ({ content }) => ['work order', [content]],
  workorder_reply: ({ id, content }) => ['work order reply', [content], { id }],
} satisfies { [Name in OperationName]?: (fields: FieldsOf<Name>) => Meaning }

export type DeedName = keyof typeof DEEDS

/** Undefined when these fields do no harm a second time. */
export function deedOf<Name extends DeedName>(act: Name, fields: FieldsOf<Name>): SentDeed | undefined {
  const meaning = (DEEDS[act] as (fields: FieldsOf<Name>) => Meaning)(fields)
  if (!meaning) return undefined
  const [name, targets = [], scope = {}] = meaning
  // Each try has a new ticket.
  const sent = JSON.stringify({ ...fields, danger_ticket: undefined })
  return { name, targets: targets.map(target => String(target ?? '').trim()), scope, fields: sent }
}

const isSameScope = (one: Deed['scope'], other: Deed['scope']) =>
  Object.keys(one).every(key => !one[key] || !other[key] || one[key] === other[key])

export const overlap = (one: Deed, other: Deed) =>
  one.name === other.name &&
  isSameScope(one.scope, other.scope) &&
  (!one.targets.length || !other.targets.length || one.targets.some(target => other.targets.includes(target)))
