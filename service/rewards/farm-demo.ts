/*
 * Supplies the crop table, the shape of a farm and the store that starts with demo farms. The
 * first account gets a farm in mid-game and the neighbours get farms with ripe crops to steal, all
 * built from newFarm and sown. Ripening times count from the moment the store is filled.
 */
import type { FarmLogEntry } from '../../src/api/rewards/farm'
import { writeServiceTime } from '../../src/api/time'
import { store } from '../world'

export const CROPS = [
  { id: 1, icon: '🥕', name: '胡萝卜', seed_cost: 10, seconds: 30, harvest_coin: 18, harvest_exp: 5 },
  { id: 2, icon: '🌽', name: '玉米', seed_cost: 20, seconds: 60, harvest_coin: 38, harvest_exp: 10 },
  { id: 3, icon: '🍅', name: '番茄', seed_cost: 30, seconds: 120, harvest_coin: 60, harvest_exp: 16 },
  { id: 4, icon: '🍓', name: '草莓', seed_cost: 50, seconds: 180, harvest_coin: 105, harvest_exp: 26 },
  { id: 5, icon: '🍇', name: '葡萄', seed_cost: 80, seconds: 240, harvest_coin: 170, harvest_exp: 40 },
  { id: 6, icon: '🍉', name: '西瓜', seed_cost: 120, seconds: 300, harvest_coin: 260, harvest_exp: 60 },
]

export interface Plant {
  crop: (typeof CROPS)[number]
  /**
   * Milliseconds on the clock of Date.now(). Ripeness is worked out from it on reading, so nothing
   * has to run when a crop is ready.
   */
  ripeAt: number
  /**
   * The uids of those who stole from this plant. Its length limits further thefts and lowers the
   * harvest.
   */
  thieves: number[]
}

export interface Farm {
  uid: number
  name: string
  coins: number
  level: number
  /**
   * Progress within the present level: a level-up takes off what that level needed.
   */
  exp: number
  plots: (Plant | undefined)[]
  /** The days of its owner's steals. */
  steals: string[]
  /** Oldest first. */
  log: FarmLogEntry[]
}

/**
 * Array.from fills the nine plots with real undefined entries. A sparse array would fail the `in`
 * test that farm_plant makes.
 */
export const newFarm = (uid: number, name: string): Farm => ({
  uid,
  name,
  coins: 100,
  level: 1,
  exp: 0,
  plots: Array.from({ length: 9 }),
  steals: [],
  log: [],
})

/** Each plot as its crop's id and the seconds that it still needs. */
function sown(...plots: ([cropId: number, seconds: number] | [])[]) {
  // An empty pair has no id, finds no crop and so leaves the plot empty. [6, 210] is a watermelon
  // that ripens in 210 seconds.
  return plots.map(([id, seconds = 0]) => {
    const crop = CROPS.find(crop => crop.id === id)
    return crop && { crop, ripeAt: Date.now() + seconds * 1000, thieves: [] }
  })
}

/**
 * The uid, name and level. The level also sets the wealth: level 12 gives 3804 coins and 492 exp.
 */
const NEIGHBOURS = [
  [20418, '星河软件', 12],
  [18865, '阿泽的工具箱', 9],
  [23107, '青柠工作室', 7],
  [15592, '老周聊开发', 5],
] as const
/**
 * Oldest first, like the log. With four entries the first is dated 9380 seconds back and the last
 * 2345.
 */
const EVENTS = ['收获了玉米，获得 38 农场币', '农场升到了 Lv.4', '青柠工作室 偷走了 6 农场币的番茄', '种下了西瓜']

/** Tests say when a crop is ripe by its `ripeAt`. */
export const farmStore = store(({ accounts }): Farm[] => [
  ...accounts.slice(0, 1).map(({ uid, name }) => ({
    ...newFarm(uid, name),
    coins: 860,
    level: 4,
    exp: 265,
    plots: sown([4, 0], [6, 210], [2, 0], [3, 48], [], [5, 95], [], [1, 0], []),
    log: EVENTS.map((bz, index) => ({
      id: index + 1,
      bz,
      addtime: writeServiceTime(Date.now() - (EVENTS.length - index) * 2_345_000),
    })),
  })),
  ...NEIGHBOURS.map(([uid, name, level]) => ({
    ...newFarm(uid, name),
    level,
    coins: level * 317,
    exp: level * 41,
    plots: sown([6, 0], [(level % 6) + 1, 0], [5, 140], [], [4, 0], [3, 75], [2, 0], [6, 260], []),
  })),
])
