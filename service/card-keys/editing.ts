/*
 * Picks keys out of a list by filters and applies one batch action to a set of keys. Neither
 * function checks who owns the keys, so callers must pass only those the account may see or
 * change. Edits are made on the given records themselves.
 */
import {
  CardKeyBatchAction,
  keyState,
  restingState,
  type CardKeyRecord,
  type KeyBatchFields,
  type KeyListFields,
} from '../../src/api/keys/card-keys'
import { readServiceTime, writeServiceTime } from '../../src/api/time'
import { refuse, type Received } from '../handlers'

/**
 * A month counts as 30 days, a season as 90, a year as 365 and longuse as 100 such years.
 */
const HOURS = { hour: 1, day: 24, week: 168, month: 720, season: 2160, year: 8760, longuse: 876_000 }

/** The keys that a list's filters ask for. Use state 4 is "online". */
export function findKeys(
  keys: CardKeyRecord[],
  { appid, use, kw = '', search_mode, search_type = '2', search_method }: Partial<Received<KeyListFields>>,
) {
  // Any other use, 4 included, gives undefined and so no filter by status.
  const status = [undefined, 'unused', 'used', 'expired'][Number(use)]
  const wanted = (search_mode === 'batch' ? kw.split(/[\n,，]/) : [kw])
    .map(word => word.trim().toLowerCase())
    .filter(Boolean)
  function matches(key: CardKeyRecord) {
    // An unknown search_type compares against an empty text.
    const value = String({ 1: key.id, 2: key.kami, 3: key.note, 4: key.user_nickname }[search_type] ?? '').toLowerCase()
    return wanted.length === 0 || wanted.some(word => (search_method === '2' ? value === word : value.includes(word)))
  }
  return keys.filter(
    key =>
      (!Number(appid) || key.appid === Number(appid)) &&
      (!status || key.status === status) &&
      (use !== '4' || key.mac) &&
      matches(key),
  )
}

/** Carries out a batch edit. */
export function editKeys(keys: CardKeyRecord[], fields: Partial<Received<KeyBatchFields>>) {
  const aid = Number(fields.aid)
  const {
    addTime,
    addTimeToAll,
    subtractTime,
    subtractTimeFromAll,
    setExpiry,
    ban,
    unban,
    unbind,
    kick,
    limitDevices,
  } = CardKeyBatchAction
  // Three weeks give 3 * 168 = 504 hours, or -504 when subtracting.
  const hours =
    Number(fields.amount) *
    HOURS[fields.km_time as keyof typeof HOURS] *
    (aid === subtractTime || aid === subtractTimeFromAll ? -1 : 1)
  for (const key of keys) {
    if (aid === ban) Object.assign(key, keyState('banned'))
    if (aid === unban) Object.assign(key, restingState(key))
    if (aid === unbind || aid === kick) key.mac = ''
    if (aid === limitDevices) key.uns = Number(fields.device_count)
    if (aid === setExpiry)
      key.endtime = writeServiceTime(readServiceTime(fields.amount1 ?? '') ?? refuse('请选择到期时间'))
    // Keys without an endtime have nothing to shift and stay as they are.
    if (([addTime, addTimeToAll, subtractTime, subtractTimeFromAll] as number[]).includes(aid) && key.endtime)
      key.endtime = writeServiceTime((readServiceTime(key.endtime) ?? Date.now()) + hours * 3_600_000)
    // Runs last so that it sees the new endtime. A ban outlasts other edits.
    if (key.status !== 'banned') Object.assign(key, restingState(key))
  }
}
