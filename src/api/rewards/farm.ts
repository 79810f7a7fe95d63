/*
 * Describes the farm game's state and the calls that change it. Visiting, planting, watering,
 * harvesting and stealing are all typed to answer with a full `FarmState`, the same shape as
 * `farm_status`, so one reader serves them and a caller can replace its state instead of patching
 * plots.
 */
import type { Operation } from '../operations'
import { isRecord, listReader, recordReader } from '../read'

export const PLOT = { empty: 0, growing: 1, ripe: 2 }

const readPlant = recordReader({ icon: '', name: '' })

/**
 * A status sent as text, such as "1", becomes -1 and so matches no entry of `PLOT`.
 */
const readPlot = recordReader({
  plot_no: 0,
  /** One of `PLOT`; anything else is a state that this app doesn't know. */
  status: (value: unknown) => (typeof value === 'number' ? value : -1),
  stage: '',
  stage_text: '',
  // Undefined when nothing is planted, so callers must check before using the icon or name.
  crop: value => (isRecord(value) ? readPlant(value) : undefined),
  remain_seconds: 0,
  remain_text: '',
  steal_left: 0,
})
export type FarmPlot = ReturnType<typeof readPlot>

const readCrop = recordReader({
  id: 0,
  icon: '',
  name: '',
  seed_cost: 0,
  grow_text: '',
  harvest_coin: 0,
  harvest_exp: 0,
})
export type FarmCrop = ReturnType<typeof readCrop>

/**
 * With a `coin_rate` of 100, 0.5 yuan corresponds to 50 farm coins.
 */
export const readFarmState = recordReader({
  is_owner: 0,
  owner: recordReader({ uid: 0, name: '' }),
  /** `coin_rate` is farm coins for one yuan. */
  config: recordReader({ tip: '', coin_rate: 0 }),
  farm_coin: 0,
  level: 1,
  exp: 0,
  exp_needed: 0,
  steal_remain: 0,
  plots: listReader(readPlot),
  crops: listReader(readCrop),
})
export type FarmState = ReturnType<typeof readFarmState>

export const readFarmLogEntry = recordReader({ id: 0, bz: '', addtime: '' })
export type FarmLogEntry = ReturnType<typeof readFarmLogEntry>

export const readFarmUser = recordReader({ uid: 0, name: '', level: 1 })
export type FarmUser = ReturnType<typeof readFarmUser>

/**
 * `farm_buy_coin` declares no data in its reply, so the new `farm_coin` has to come from a call
 * that returns the state.
 */
export interface FarmOperations {
  farm_status: Operation<object, FarmState>
  farm_visit: Operation<{ target_uid: number }, FarmState>
  farm_log: Operation<object, FarmLogEntry[]>
  farm_plant: Operation<{ plot_no: number; crop_id: number }, FarmState>
  farm_water: Operation<{ plot_no: number }, FarmState>
  farm_harvest: Operation<{ plot_no: number }, FarmState>
  farm_steal: Operation<{ target_uid: number; plot_no: number }, FarmState>
  /** `rmb` is yuan as they were typed. */
  farm_buy_coin: Operation<{ rmb: string }>
  farm_search: Operation<{ keyword: string }, FarmUser[]>
}
