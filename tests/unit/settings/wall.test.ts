import { describe, expect, test } from 'vitest'
import { effectScope } from 'vue'
import { globeChart } from '@/pages/visualization/map/globe'
import { readRegions, topmostAt, type Point } from '@/pages/visualization/map/outlines'
import { countryStats, provinceStats } from '@/pages/visualization/map/region-stats'
import { useMapView, type MapView } from '@/pages/visualization/map/use-map-view'
import { apiTotal, mergeFigures } from '@/pages/visualization/use-dashboard'
import { maps } from '../../../art/maps'

const china = readRegions(maps['/static/res/china.geojson']?.() ?? '')
const world = readRegions(maps['/static/res/world.zh.json']?.() ?? '')
const stats = (customers: number) => ({ customers, cards: 2 * customers })

test('a figure that a reply lacks stays, a list goes; interfaces are ranked in the order received', () => {
  const first = mergeFigures({
    summary: { apps: '3', balance: '1.50' },
    recent_cards: [{ kami: 'A' }],
    api_calls: [3, 10, '10', undefined].map((total, id) => ({ id, total })),
  })
  expect(first.api_calls.map(({ id }) => id)).toEqual([1, 2, 0, 3])
  expect(apiTotal(first)).toBe(23)
  const second = mergeFigures(
    { summary: { apps: 4 }, card_trend: { labels: ['一', '二'], used: [null, 5] }, province_stats: [] },
    first,
  )
  expect(second).toMatchObject({
    summary: { apps: 4, balance: '1.50' },
    recent_cards: [],
    card_trend: { generated: [], used: [0, 5] },
  })
})

describe('the maps', () => {
  test.each<[string | undefined, Point]>([
    ['北京', [116.4, 39.95]],
    ['澳门', [113.55, 22.2]],
    ['海南', [109.8, 19.2]],
    [undefined, [125, 28]],
  ])('%s lies at %j', (name, point) => {
    expect(topmostAt(point, china)).toBe(name)
  })

  test.each<[string | undefined, Point]>([
    ['莱索托', [28.2, -29.6]],
    ['俄罗斯', [100, 62]],
    ['马达加斯加', [52, -20]],
    [undefined, [-130, -30]],
  ])('a tap on the globe finds %s', (name, [lng, lat]) => {
    expect(
      globeChart(world).regionAt([100, 100], {
        width: 200,
        height: 200,
        zoom: 1,
        selected: '',
        beacons: [],
        rotation: { lng, lat },
      }),
    ).toBe(name)
  })

  test('every outline has a Chinese name of its own, and a middle', () => {
    expect(new Set(world.map(({ name }) => name)).size).toBe(177)
    expect(
      [...china, ...world].filter(
        ({ name, centre }) => !/^\p{Script=Han}/u.test(name) || !centre.every(Number.isFinite),
      ),
    ).toEqual([])
    expect(topmostAt(world.find(({ name }) => name === '俄罗斯')?.centre ?? [0, 0], world)).toBe('俄罗斯')
  })

  test('figures find their region however the service spells it, and no other', () => {
    const province_stats = { 广东省: stats(5), 广西壮族自治区: stats(2) }
    expect(['广东', '广西', '山东'].map(name => provinceStats(name, province_stats).customers)).toEqual([5, 2, 0])
    const country_stats = {
      '': stats(9),
      印度: stats(1),
      俄罗斯联邦: stats(3),
      阿联酋: stats(4),
      尼日利亚联邦共和国: stats(6),
      沙特: stats(8),
      大不列颠及北爱尔兰联合王国: stats(10),
    }
    const statsOf = countryStats(
      world.map(({ name }) => name),
      { province_stats, country_stats },
    )
    const expected = {
      中国: 7,
      印度: 1,
      印度尼西亚: 0,
      俄罗斯: 3,
      白俄罗斯: 0,
      阿拉伯联合酋长国: 4,
      尼日利亚: 6,
      尼日尔: 0,
      沙特阿拉伯: 8,
      英国: 10,
      爱尔兰: 0,
    }
    expect(Object.fromEntries(Object.keys(expected).map(name => [name, statsOf(name).customers]))).toEqual(expected)
  })
})

describe('fingers on the map', () => {
  const newView = () => effectScope().run(useMapView) as MapView

  test.each([
    [5, true],
    [6, false],
  ])('one that moves %i px taps: %s', (distance, tap) => {
    const view = newView()
    view.press(1, [0, 0])
    view.move(1, [0, distance])
    expect(view.lift(1)).toBe(tap)
  })

  test('a pinch never taps, and the finger that stays goes on from where the map is', () => {
    const view = newView()
    view.press(1, [0, 0])
    view.press(2, [100, 0])
    view.move(1, [-23.4, 0])
    expect(view.mapZoom).toBeCloseTo(1.234)
    expect(view.lift(2)).toBe(false)
    view.move(1, [-23.4, 3])
    expect(view.mapOffset).toEqual([0, 3])
    expect(view.lift(1)).toBe(false)
    view.setMapScope('world')
    expect([view.mapZoom, view.mapOffset]).toEqual([1, [0, 0]])
    view.press(1, [0, 0])
    view.move(1, [100, 500])
    expect([Math.round(view.worldRotation.lng), view.worldRotation.lat]).toEqual([50, 65])
  })
})
