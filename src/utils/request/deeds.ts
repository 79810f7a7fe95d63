import type { FieldsOf, OperationName } from '@/api/operations'
import { CardKeyBatchAction } from '@/api/keys/card-keys'

/**
 * What an operation does, and to whom or what. Without a target it concerns everything of its kind. Amounts, remarks and
 * filters don't count: who changes them may still mean the same deed.
 */
type Meaning = readonly [name: string, targets?: unknown] | undefined

export interface Deed {
  name: string
  targets: string[]
}

const ofNotice = ({ group_id = 0, title = '' }: { group_id?: number; title?: string }): Meaning => [
  'notice',
  `${group_id} ${title}`,
]
const ofInterfaces = (appid: number, ids: unknown) => targetsOf(ids).map(id => `${appid} ${id}`)

const { addTimeToAll, subtractTimeFromAll } = CardKeyBatchAction
const ofKeyTime = ({ aid, ids }: { aid: number; ids?: string }): Meaning => [
  'key time',
  aid === addTimeToAll || aid === subtractTimeFromAll ? undefined : ids,
]

/** Everything that must not run twice by accident. Operations that do the same share a name. */
const DEEDS = {
  kami_add: ({ appid }) => ['new keys', appid],
  kami_import: ({ appid }) => ['imported keys', appid],
  kami_regmachine: ({ mac }) => ['registration code', mac],
  kami_batch_edit: ofKeyTime,
  app_agent_kami_batch: ofKeyTime,
  kami_private_data_add: ({ title }) => ['key template', title],
  kami_device_add: ({ device_code, ban_ip }) => ['ban', device_code || ban_ip],
  kami_device_addtime: ({ id }) => ['ban time', id],
  kami_device_batch: ({ ids }) => ['ban time', ids],

  jk_add: ({ appid, proid }) => ['new interface', ofInterfaces(appid, proid)],
  jk_batch_add: ({ appid, ids }) => ['new interface', ofInterfaces(appid, ids)],
  jk_xf: ({ id }) => ['interface renewal', id],
  jk_batch_xf: ({ ids }) => ['interface renewal', ids],
  app_add: ({ name }) => ['application', name],
  app_cloud_function_add: ({ function_name }) => ['cloud function', function_name],
  appuser_save: ({ user }) => ['end user', user],
  appuser_batch({ action, uids }) {
    const [kind, change] = action.split('_')
    // Who is activated or banned twice is none the worse for it.
    return change ? [`end users' ${kind}`, uids] : undefined
  },

  app_agent_add: ({ user }) => ['reseller', user],
  app_agent_recharge: ({ uid }) => ["reseller's balance", uid],

  uppower: () => ['membership'],
  app_lh_buy: ({ id }) => ['listed number', id],
  app_lh_custom_buy: ({ number }) => ['custom number', number],
  app_lh_renew: ({ id }) => ['number renewal', id],
  app_shop_buy: ({ goods_id }) => ['goods', goods_id],
  app_sponsor_submit: () => ['sponsorship'],
  app_recharge_card: ({ card_code }) => ['recharge card', card_code],
  netdisk_buy_storage: () => ['storage'],
  netdisk_share_create: ({ folder_id }) => ['share', folder_id],
  farm_buy_coin: () => ['farm coins'],
  draw_activity_gift: ({ activity_id }) => ['draw', activity_id],
  chat_red_packet_send: ({ chat_type, chat_id, receiver_uid }) => [
    'red packet',
    `${chat_type} ${chat_id ?? receiver_uid}`,
  ],

  renameAccount: ({ user }) => ['account name', user],
  group_create: ({ name }) => ['group', name],
  group_manage: ofNotice,
  chat_info_action: ofNotice,
  report_submit: ({ target_uid }) => ['report', target_uid],
  workorder_add: () => ['work order'],
  workorder_reply: ({ id }) => ['work order reply', id],
} satisfies { [Name in OperationName]?: (fields: FieldsOf<Name>) => Meaning }

export type DeedName = keyof typeof DEEDS

/** Ids come joined by commas or as a JSON array, in any order; any other text is one target. */
function targetsOf(value: unknown): string[] {
  if (Array.isArray(value)) return value.map(String)
  const text = String(value ?? '').trim()
  return /^[\d\s,"[\]]*$/.test(text) ? (text.match(/\d+/g) ?? []) : [text]
}

/** Undefined when these fields do no harm a second time. */
export function deedOf<Name extends DeedName>(act: Name, fields: FieldsOf<Name>): Deed | undefined {
  const meaning = (DEEDS[act] as (fields: FieldsOf<Name>) => Meaning)(fields)
  return meaning && { name: meaning[0], targets: targetsOf(meaning[1]) }
}
