/*
 * Runs the farm game: planting, watering, harvesting, stealing, buying coins and finding other
 * farms. Handlers fetch stored farms through farmOf or visited, change them in place and mostly
 * answer with stateOf. Their checks come before their changes, and refuse ends the call, so a
 * refused move leaves coins and plots as they were. Ripeness is worked out from ripeAt whenever it
 * is asked for.
 */
import type { FarmOperations, FarmPlot, FarmState } from '../../src/api/rewards/farm'
import { typedFen } from '../../src/api/money'
import { serviceDay, writeServiceTime } from '../../src/api/time'
import { ok, refuse, type Area } from '../handlers'
import { pay } from '../wallet/books'
import type { Account } from '../world'
import { CROPS, farmStore, newFarm, type Farm, type Plant } from './farm-demo'

const WATER = { coins: 5, seconds: 30 }
const STEALS = { aDay: 10, aPlot: 3 }

/**
 * Level 4 needs 400, so the demo farm with 265 still lacks 135.
 */
const expNeeded = ({ level }: Farm) => level * 100
/**
 * Counts the entries for the present service day, so the allowance returns with a new day and
 * needs no reset.
 */
const stealsLeft = ({ steals }: Farm) => STEALS.aDay - steals.filter(day => day === serviceDay()).length
/**
 * Rounded up, so a plant with one millisecond left still counts as growing. Zero means ripe, and
 * the other methods test it that way.
 */
const secondsLeft = ({ ripeAt }: Plant) => Math.max(0, Math.ceil((ripeAt - Date.now()) / 1000))
/** What a thief takes is missing from the harvest. */
const loot = ({ crop }: Plant) => Math.ceil(crop.harvest_coin / 10)
/**
 * Numbering by length keeps ids unique as long as entries are added and not removed.
 */
const note = ({ log }: Farm, bz: string) => log.push({ id: log.length + 1, bz, addtime: writeServiceTime() })

/**
 * Serves as the callback of map, so index counts from 0 while plot_no counts from 1.
 */
function plotOf(plant: Plant | undefined, index: number): FarmPlot {
  const plot = {
    plot_no: index + 1,
    status: 0,
    stage: 'empty',
    stage_text: '',
    crop: undefined,
    remain_seconds: 0,
    remain_text: '',
    steal_left: 0,
  }
  if (!plant) return plot
  const { icon, name } = plant.crop
  // Read once, so that the stage and the remaining time can't disagree within one answer.
  const remain_seconds = secondsLeft(plant)
  return remain_seconds
    ? { ...plot, crop: { icon, name }, status: 1, stage: 'growing', stage_text: '生长中', remain_seconds }
    : {
        ...plot,
        crop: { icon, name },
        status: 2,
        stage: 'mature',
        stage_text: '已成熟',
        steal_left: STEALS.aPlot - plant.thieves.length,
      }
}

/**
 * The farm shown and the one looking may differ: plots and coins come from the first, the steals
 * left from the second. Ownership compares objects, which works because farmOf returns the stored
 * farm itself.
 */
const stateOf = (farm: Farm, visitor = farm): FarmState => ({
  is_owner: Number(farm === visitor),
  owner: { uid: farm.uid, name: farm.name },
  config: { tip: `浇水一次 ${WATER.coins} 币，提前 ${WATER.seconds} 秒成熟`, coin_rate: 100 },
  farm_coin: farm.coins,
  level: farm.level,
  exp: farm.exp,
  exp_needed: expNeeded(farm),
  steal_remain: stealsLeft(visitor),
  plots: farm.plots.map(plotOf),
  crops: CROPS.map(({ seconds, ...crop }) => ({
    ...crop,
    grow_text: seconds < 60 ? `${seconds}秒` : `${seconds / 60}分钟`,
  })),
})

function spend(farm: Farm, coins: number) {
  if (farm.coins < coins) refuse('农场币不足，请先兑换')
  farm.coins -= coins
}

/**
 * A number outside the plots, or text that isn't a number, finds nothing and is refused like an
 * empty plot.
 */
function ripePlant({ plots }: Farm, plotNo: string) {
  const plant = plots[Number(plotNo) - 1] ?? refuse('这块地没有作物')
  return secondsLeft(plant) ? refuse('作物还没有成熟') : plant
}

export const farm: Area<FarmOperations> = world => {
  // Makes the farm on first use and stores it. The name is copied from the account again on each
  // call, so a renamed account shows up under its new name.
  function farmOf({ uid, name }: Account) {
    const farms = farmStore(world)
    const found = farms.find(farm => farm.uid === uid) ?? newFarm(uid, name)
    if (!farms.includes(found)) farms.push(found)
    return Object.assign(found, { name })
  }

  // Creates farms for accounts that haven't opened theirs yet, so that they can be visited and
  // found. Accounts with trouble are passed over here.
  function allFarms() {
    world.accounts.filter(({ trouble }) => !trouble).forEach(farmOf)
    return farmStore(world)
  }
  const visited = (uid: string) => allFarms().find(farm => farm.uid === Number(uid)) ?? refuse('农场不存在')

  return {
    farm_status: (_, { account }) => ok(stateOf(farmOf(account))),
    farm_visit: ({ target_uid }, { account }) => ok(stateOf(visited(target_uid), farmOf(account))),
    // slice makes a copy, so reverse puts the newest first without turning the stored log.
    farm_log: (_, { account }) => ok(farmOf(account).log.slice(-20).reverse()),

    farm_plant({ plot_no, crop_id }, { account }) {
      const own = farmOf(account)
      const index = Number(plot_no) - 1
      const crop = CROPS.find(({ id }) => id === Number(crop_id)) ?? refuse('种子不存在')
      // With nine plots, "10" gives index 9 and fails the `in` test, as does text that isn't a
      // number. This has to come before spend, or the seed would be paid for with nowhere to go.
      if (!(index in own.plots) || own.plots[index]) refuse('这块地不能种植')
      spend(own, crop.seed_cost)
      own.plots[index] = { crop, ripeAt: Date.now() + crop.seconds * 1000, thieves: [] }
      note(own, `种下了${crop.name}`)
      return ok(stateOf(own), `${crop.name}种植成功`)
    },

    farm_water({ plot_no }, { account }) {
      const own = farmOf(account)
      const plant = own.plots[Number(plot_no) - 1]
      if (!plant || !secondsLeft(plant)) return refuse('这块地不需要浇水')
      spend(own, WATER.coins)
      // May move ripeAt into the past: with 20 seconds left it lands 10 seconds back, which
      // secondsLeft reads as ripe.
      plant.ripeAt -= WATER.seconds * 1000
      return ok(stateOf(own), `浇水成功，提前 ${WATER.seconds} 秒成熟`)
    },

    farm_harvest({ plot_no }, { account }) {
      const own = farmOf(account)
      const plant = ripePlant(own, plot_no)
      // Corn brings 38 and a thief takes 4, so after two thieves 30 are left for the owner.
      const coins = plant.crop.harvest_coin - plant.thieves.length * loot(plant)
      own.plots[Number(plot_no) - 1] = undefined
      own.coins += coins
      own.exp += plant.crop.harvest_exp
      note(own, `收获了${plant.crop.name}，获得 ${coins} 农场币`)
      // At level 1, 95 exp and a harvest of 60 make 155, which leaves 55 at level 2. The need is
      // subtracted before the level rises because expNeeded reads the level. One step is enough,
      // as no crop gives more than 60.
      if (own.exp >= expNeeded(own)) {
        own.exp -= expNeeded(own)
        note(own, `农场升到了 Lv.${++own.level}`)
      }
      return ok(stateOf(own), `收获成功，+${coins} 币 +${plant.crop.harvest_exp} 经验`)
    },

    farm_steal({ target_uid, plot_no }, { account }) {
      const [own, other] = [farmOf(account), visited(target_uid)]
      const plant = ripePlant(other, plot_no)
      if (own === other) refuse('不能偷自己的作物')
      if (stealsLeft(own) <= 0) refuse('今天的偷菜次数已用完')
      if (plant.thieves.includes(own.uid)) refuse('这块地你已经偷过了')
      // The last of the checks; nothing on either farm has changed up to here.
      if (plant.thieves.length >= STEALS.aPlot) refuse('给主人留一点吧')
      plant.thieves.push(own.uid)
      own.steals.push(serviceDay())
      // The owner's coins aren't touched now. The loss comes at harvest, through the length of
      // thieves.
      own.coins += loot(plant)
      note(own, `从 ${other.name} 偷到了 ${loot(plant)} 农场币的${plant.crop.name}`)
      note(other, `${own.name} 偷走了 ${loot(plant)} 农场币的${plant.crop.name}`)
      return ok(stateOf(other, own), `偷菜成功，+${loot(plant)} 币`)
    },

    farm_buy_coin({ rmb }, { account }) {
      // At a hundred coins for a yuan, a coin is a fen.
      const coins = typedFen(rmb) || refuse('请输入正确的金额')
      // Payment comes before the coins, so if it throws, none are credited.
      pay(world, account, coins, { bz: `兑换 ${coins} 农场币` })
      farmOf(account).coins += coins
      note(farmOf(account), `兑换了 ${coins} 农场币`)
      return ok(null, `兑换成功，获得 ${coins} 农场币`)
    },

    farm_search({ keyword }, { account }) {
      const word = keyword.trim()
      // Part of a name is enough, but uid, user and qq must match in full. Demo neighbours may
      // have no account, hence the empty object. A blank keyword matches all names.
      const matches = ({ uid, name }: Farm) => {
        const { user, qq } = world.accounts.find(other => other.uid === uid) ?? {}
        return name.includes(word) || [String(uid), user, qq].includes(word)
      }
      const found = allFarms().filter(farm => farm.uid !== account.uid && matches(farm))
      return ok(
        found.map(({ uid, name, level }) => ({ uid, name, level })).sort((one, other) => other.level - one.level),
      )
    },
  }
}
