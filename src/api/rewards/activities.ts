/*
 * Reads what activities, prizes and draws look like in the service's replies. `fetchActivities`
 * loads the public configuration, then passes its `activities` block down through
 * `readActivities`, `readActivity` and `readActivityGift`, so a hidden activity or prize is
 * settled here and not in the screens. Draw replies take a separate path through `readDraw`, which
 * uses the same prize reader and splits the outcome into wins and misses. The exported types are
 * derived from the readers, so changing a field in a reader changes its type too.
 */
import { send } from '@/platform/http'
import { APP_CONFIG_PATH } from '../system/app-config'
import { CONFIG } from '../config'
import type { Operation } from '../operations'
import { isRecord, listReader, readFields, readList, readText, recordReader } from '../read'
import { activeToken, readReply } from '../request'

/**
 * `readActivityGift` keeps `type` as plain text, so code that branches on these names needs a
 * fallback for a name outside the list.
 */
export type GiftType =
  | 'empty'
  | 'rmb'
  | 'rmb_tc'
  | 'invite_rmb'
  | 'ai_currency'
  | 'kami'
  | 'daili'
  | 'niudan'
  | 'point'
  | 'rename_cards'
  | 'renew_vip'
  | 'vip_1'
  | 'vip_2'
  | 'vip_3'
  | 'vip_4'
  | 'vip_5'

/**
 * Only an explicit false makes something ineligible; 0 or null still reads as eligible.
 */
const readEligibility = recordReader({ eligible: (value: unknown) => value !== false, reason: '', hidden: false })

/** A prize as an activity lists it, or as a draw won it. */
export const readActivityGift = recordReader({
  id: '',
  activity_id: '',
  name: '',
  image: '',
  /** A `GiftType`, or a newer one. */
  type: '',
  value: '',
  value_min: '',
  value_max: '',
  /** 0 means unlimited stock. */
  total_count: 0,
  remain_count: 0,
  probability: 0,
  sort: 0,
  eligibility: readEligibility,
  /** Won prizes only: the id for redeeming it, and whether it is still unredeemed. */
  receive_id: '',
  pending_redeem: false,
})
export type ActivityGift = ReturnType<typeof readActivityGift>

const readActivityFields = recordReader({
  id: '',
  title: '',
  desc: '',
  image: '',
  time: '',
  btnText: '',
  statusText: '进行中',
  status: '',
  end_time: '',
  url: '',
  eligibility: readEligibility,
  /** What one draw costs. */
  condition: recordReader({ consume_mode: '', consume_amount: 0, asset_type: '' }),
  // Accepts a list or comma-separated text: "one, ten" gives "one" and "ten", trimmed so that they
  // compare equal to bare names.
  play_modes: value => readList(typeof value === 'string' ? value.split(',') : value, mode => readText(mode).trim()),
  gifts: listReader(readActivityGift),
})
export type Activity = ReturnType<typeof readActivityFields>

/** An activity with its visible prizes, in order; undefined for a hidden activity. */
export function readActivity(value: unknown): Activity | undefined {
  const activity = readActivityFields(value)
  // The first test matters when both ids are empty: '' equals '', so without it a prize with no
  // activity would be attached to an activity with no id.
  const gifts = activity.gifts.filter(
    ({ activity_id, eligibility }) => activity_id && activity_id === activity.id && !eligibility.hidden,
  )
  // Higher `sort` comes first: 1, 5, 3 is shown as 5, 3, 1. Sorting in place is harmless because
  // `filter` has just made this array.
  return activity.eligibility.hidden
    ? undefined
    : { ...activity, gifts: gifts.sort((one, other) => other.sort - one.sort) }
}

const readBanner = recordReader({ image: '', title: '', desc: '', url: '' })
export type ActivityBanner = ReturnType<typeof readBanner>

const readActivities = recordReader({
  list: listReader(readActivity),
  banners: listReader(readBanner),
  gifts_position: 0,
})

/** The signed-in user's activities, from the public configuration. Undefined when that fails to load. */
export async function fetchActivities() {
  const token = activeToken()
  // The token is encoded so that a character such as & can't cut the query short. A request that
  // gets no answer becomes undefined here instead of rejecting.
  const response = await send({
    url: CONFIG.API_BASE + APP_CONFIG_PATH + (token ? `?token=${encodeURIComponent(token)}` : ''),
  }).catch(() => undefined)
  // No response or another status leaves false here, which isn't a record, so the function returns
  // undefined.
  const config: unknown = response?.status === 200 && readReply(response.body).data
  return isRecord(config)
    ? { ...readActivities(config.activities), coinName: readText(readFields(config.ai).currency_name) }
    : undefined
}

/** A "won" prize of type `empty` counts as a miss. */
export function readDraw(data: unknown) {
  // With `miss_count` 1 and two gifts, one of them `empty`, `won` holds one prize and `missCount`
  // is 1 + 2 - 1 = 2.
  const { gifts, gift, miss_count } = readFields(data)
  // A lone `gift` is treated as a list of one. When it is missing too, the entry is dropped and
  // counts as neither a win nor a miss.
  const drawn = readList(Array.isArray(gifts) ? gifts : [gift], given =>
    isRecord(given) ? readActivityGift(given) : undefined,
  )
  const won = drawn.filter(({ type }) => type !== 'empty')
  return { won, missCount: (Number(miss_count) || 0) + drawn.length - won.length }
}
export type DrawResult = ReturnType<typeof readDraw>

/**
 * -1, the default status in `readDrawRecord`, matches none of these, so an unknown outcome isn't
 * taken for a waiting draw.
 */
export const DRAW_STATUS = { waiting: 0, issued: 1, missed: 2 }

export const readDrawRecord = recordReader({
  id: '',
  status: -1,
  status_text: '',
  addtime: '',
  activity_id: '',
  gift_name: '',
  gift_type: '',
  gift_value: '',
  gift_image: '',
  consume_asset: '',
  consume_amount: '',
  receive_id: '',
  pending_redeem: false,
})
export type DrawRecord = ReturnType<typeof readDrawRecord>

export interface ActivityOperations {
  draw_activity_gift: Operation<
    { activity_id: string; play_mode?: string },
    { gifts?: Partial<ActivityGift>[]; gift?: Partial<ActivityGift>; miss_count?: number }
  >
  app_activity_redeem: Operation<{ receive_id: string }>
  app_activity_draw_records: Operation<{ activity_id: string }, { list: DrawRecord[] }>
}
