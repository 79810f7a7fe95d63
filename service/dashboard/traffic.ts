/*
 * Invents the API calls and the regional spread of cards. A world's state holds one random
 * generator, the running call totals and the extra cards that provinces have gained; nextTraffic
 * moves these on and then derives the regional figures from the number of used keys.
 */
import { seeded, store, type World } from '../world'

const CALLS = {
  卡密登录: 86_420,
  心跳验证: 241_900,
  获取公告: 38_150,
  读取云变量: 52_700,
  检查更新: 21_480,
  调用云函数: 12_960,
  解绑设备: 1_204,
}

/** Thousandths of the used keys. */
const PROVINCES = {
  广东省: 132,
  浙江省: 86,
  江苏省: 64,
  四川省: 72,
  北京市: 68,
  山东省: 48,
  河南省: 40,
  上海市: 36,
  湖北省: 38,
  福建省: 30,
  湖南省: 28,
  河北省: 20,
  安徽省: 18,
  陕西省: 26,
  重庆市: 16,
  辽宁省: 22,
  江西省: 12,
  广西壮族自治区: 16,
  云南省: 18,
  黑龙江省: 14,
  山西省: 9,
  贵州省: 8,
  吉林省: 7,
  天津市: 7,
  新疆维吾尔自治区: 12,
  内蒙古自治区: 8,
  甘肃省: 6,
  海南省: 5,
  台湾省: 5,
  青海省: 2,
  西藏自治区: 2,
}
/**
 * Read by the same spread as PROVINCES, so these are thousandths too.
 */
const COUNTRIES = {
  美国: 22,
  日本: 16,
  马来西亚: 12,
  澳大利亚: 10,
  韩国: 8,
  加拿大: 8,
  英国: 7,
  德国: 6,
  俄罗斯联邦: 6,
  泰国: 5,
  印度: 5,
  巴西: 5,
  法国: 4,
  阿联酋: 3,
  南非: 3,
  埃及: 2,
  墨西哥: 2,
  阿根廷: 2,
}

const traffic = store(() => ({
  random: seeded(5),
  calls: Object.entries(CALLS).map(([name, total], place) => ({ id: place + 1, name, total })),
  newcomers: new Map<string, number>(),
}))

/** No program calls the local service, so its traffic is made up: a little more with every look. */
export function nextTraffic(world: World, usedKeys: number) {
  const { random, calls, newcomers } = traffic(world)
  // Growth follows size: a total of 86,420 draws between 1 and 22, as 86,420 / 4000 is 21.6,
  // rounded up.
  for (const call of calls) call.total += random.between(1, Math.ceil(call.total / 4000))
  // Only the first eight provinces in the order written above can gain, so reordering them changes
  // who grows.
  const lucky = random.pick(Object.keys(PROVINCES).slice(0, 8))
  newcomers.set(lucky, (newcomers.get(lucky) ?? 0) + 1)

  const spread = (shares: Record<string, number>) =>
    Object.fromEntries(
      Object.entries(shares).map(([name, share]) => {
        // With 100 used keys, a share of 132 gives 13.2, rounded up to 14 cards and 11 customers.
        // Because of the rounding, the cards needn't add up to usedKeys.
        const cards = Math.ceil((usedKeys * share) / 1000) + (newcomers.get(name) ?? 0)
        return [name, { customers: Math.ceil(cards * 0.72), cards }]
      }),
    )
  return { api_calls: calls, province_stats: spread(PROVINCES), country_stats: spread(COUNTRIES) }
}
