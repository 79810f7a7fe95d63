/*
 * Matches the service's figures to the names on the map. Provinces are matched by the start of
 * their name. Countries go through `countryStats`, which prepares the keys once and returns a
 * lookup to call for each name; a name without figures gets zeros.
 */
import type { Regions, RegionStats, VisualizationData } from '@/api/system/dashboard'

/**
 * Looked up by the map's name; a name not listed stands for itself.
 */
const ALIASES: Record<string, string> = {
  中华人民共和国: '中国',
  大韩民国: '韩国',
  阿拉伯联合酋长国: '阿联酋',
  美国: '美利坚合众国',
  英国: '大不列颠',
  俄罗斯: '俄罗斯联邦',
  越南: '越南社会主义共和国',
  伊朗: '伊朗伊斯兰共和国',
  朝鲜: '朝鲜民主主义人民共和国',
}

const sum = (all: RegionStats[]) =>
  all.reduce((sum, { customers, cards }) => ({ customers: sum.customers + customers, cards: sum.cards + cards }), {
    customers: 0,
    cards: 0,
  })

/** 广东省 counts for 广东. */
export const provinceStats = (name: string, provinces: Regions) =>
  sum(
    Object.entries(provinces)
      .filter(([key]) => key.startsWith(name))
      .map(([, stats]) => stats),
  )

/** Finds the figures of the countries on the map, however the service spells them. */
export function countryStats(
  names: string[],
  { province_stats, country_stats }: Pick<VisualizationData, 'province_stats' | 'country_stats'>,
) {
  // Match the longest name first: 印度尼西亚共和国 must not count for 印度.
  const spellings = names
    .flatMap(name => [name, ALIASES[name] ?? name].map(spelling => ({ name, spelling })))
    .sort((one, other) => other.spelling.length - one.spelling.length)
  // A blank key is dropped because an empty text is contained in every name.
  const keys = Object.entries(country_stats)
    .filter(([key]) => key.trim())
    .map(([key, stats]) => ({ key, stats, owner: spellings.find(({ spelling }) => key.includes(spelling))?.name }))

  return (name: string) => {
    const alias = ALIASES[name] ?? name
    // China's figure is the total of its provinces, whatever `country_stats` says.
    if (alias === '中国') return sum(Object.values(province_stats))
    // Exact spellings go first. After them, a key with an owner serves that country only, while
    // one without an owner may be a shortened form contained in the name.
    return (
      country_stats[name] ??
      country_stats[alias] ??
      keys.find(({ key, owner }) => (owner ? owner === name : name.includes(key)))?.stats ??
      sum([])
    )
  }
}
