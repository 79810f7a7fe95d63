/*
 * Runs the recycle bin for deleted card keys: searching it, restoring from it and deleting for
 * good. Keys move between the `keys` and `deleted` lists of one store. Handlers narrow the bin to
 * the account's applications with `binOf`, and `takeOut` is the common last step that removes keys
 * from it. Restoring must add them to the live list as well, or they would be lost.
 */
import { restingState, type CardKeyRecord } from '../../src/api/keys/card-keys'
import {
  KEY_BIN_DAYS,
  type BinSearch,
  type CardKeyRecycleRecord,
  type KeyBinOperations,
} from '../../src/api/keys/key-tools'
import { DAY_MS, isPast, readServiceTime } from '../../src/api/time'
import { appsOf, changeable } from '../apps/store'
import { ok, pageOf, refuse, type Area, type Received } from '../handlers'
import { useTicket } from '../security/danger'
import type { Account } from '../world'
import { cardKeyStore } from './index'

export type DeletedKey = CardKeyRecord & { delete_time: string }

/** Search type 0 looks in all of `values`, the others each in one. */
export function matchesBinSearch(
  values: (string | number)[],
  { keyword, search_type, search_method }: Received<BinSearch>,
) {
  // The search type counts from 1 through `values`, so the caller's order matters: with id, key
  // and note, type 2 looks at the key. Method 0 wants the whole text, the others a part of it, and
  // a blank keyword matches everything.
  const wanted = keyword.trim().toLowerCase()
  const texts = values
    .filter((_, place) => !Number(search_type) || place + 1 === Number(search_type))
    .map(value => String(value).toLowerCase())
  return !wanted || texts.some(text => (search_method === '0' ? text === wanted : text.includes(wanted)))
}

/**
 * A time that can't be read becomes 0.
 */
const seconds = (time: string) => (readServiceTime(time) ?? 0) / 1000

/**
 * `amount` is what remains: a value of 30 with a `km_change` of 10 leaves 20, and it doesn't go
 * below 0. 永久 has no leading number, so it counts as 0 there and is sent as `longuse` in
 * `km_time`.
 */
const entryOf = (key: DeletedKey): CardKeyRecycleRecord => ({
  id: key.id,
  km_id: key.id,
  kami: key.kami,
  note: key.note,
  app_name: key.appname,
  type: key.type,
  amount: Math.max(0, (Number.parseInt(key.value) || 0) - key.km_change),
  km_time: key.value === '永久' ? 'longuse' : key.value,
  km_use: key.usetime ? 'y' : 'n',
  state: key.status === 'banned' ? 'n' : 'y',
  use_time: String(seconds(key.usetime)),
  end_time: seconds(key.endtime),
  user: key.mac,
  bind_mac: key.bind_mac,
  user_ip: key.user_ip,
  delete_time: key.delete_time,
})

export const keyBin: Area<KeyBinOperations> = world => {
  function binOf(account: Account) {
    // `filter` makes a new array, so the sort that follows doesn't reorder the store.
    const owned = new Set(appsOf(world, account).map(app => app.id))
    return cardKeyStore(world)
      .deleted.filter(key => owned.has(key.appid))
      .sort((one, other) => other.delete_time.localeCompare(one.delete_time))
  }

  function chosen(account: Account, ids: string) {
    const bin = binOf(account)
    // The set drops repeated ids, so "7,7" is handled and counted once. An id outside the
    // account's bin refuses the whole request before anything is moved.
    return changeable(
      world,
      account,
      [...new Set(ids.split(','))].map(id => bin.find(key => key.id === Number(id)) ?? refuse('回收站中没有这个卡密')),
    )
  }

  function takeOut(keys: DeletedKey[], done: string) {
    const state = cardKeyStore(world)
    const gone = new Set(keys)
    state.deleted = state.deleted.filter(key => !gone.has(key))
    return ok(null, `已${done} ${keys.length} 个卡密`)
  }

  return {
    kami_recycle_list(fields, { account }) {
      // 0 or an unknown number finds undefined here, which switches the status filter off.
      const status = [undefined, 'unused', 'used', 'expired', 'banned'][Number(fields.use)]
      // A banned key that has been used keeps its status for the filter; for the others
      // `restingState` decides which one counts.
      const { list, total } = pageOf(
        binOf(account).filter(
          key =>
            (!Number(fields.appid) || key.appid === Number(fields.appid)) &&
            matchesBinSearch([key.id, key.kami, key.note], fields) &&
            (!status || (key.status === 'banned' && key.usetime ? key : restingState(key)).status === status),
        ),
        fields,
      )
      return ok(list.map(entryOf), '', { total })
    },
    kami_recycle_restore({ ids }, { account }) {
      const keys = chosen(account, ids)
      const state = cardKeyStore(world)
      // The live list is rebuilt in descending order of id, so restored keys return to their old
      // places instead of the end.
      state.keys = [...state.keys, ...keys].sort((one, other) => other.id - one.id)
      return takeOut(keys, '恢复')
    },
    kami_recycle_delete({ ids, danger_ticket }, { account }) {
      // The ticket is used before the ids are looked at. Emptying the bin asks for the same kind,
      // `recycle_clear`.
      useTicket(world, account.uid, 'recycle_clear', danger_ticket)
      return takeOut(chosen(account, ids), '永久删除')
    },
    // Takes the keys whose deletion lies more than `KEY_BIN_DAYS` days back; younger ones stay
    // restorable.
    kami_recycle_cleanup: (_fields, { account }) =>
      takeOut(
        binOf(account).filter(key => isPast(key.delete_time, Date.now() - KEY_BIN_DAYS * DAY_MS)),
        '清理',
      ),
    kami_recycle_clear({ danger_ticket }, { account }) {
      useTicket(world, account.uid, 'recycle_clear', danger_ticket)
      return takeOut(changeable(world, account, binOf(account)), '清空')
    },
  }
}
