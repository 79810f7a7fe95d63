import { afterEach, expect, test, vi } from 'vitest'
import { DAY_MS } from '@/api/time'
import { appsOf, binnedAppsOf, changeableApp } from '../../../service/apps'
import { World } from '../../../service/world'

afterEach(() => vi.useRealTimers())

test('a transfer locks its application until it arrives, and the bin keeps one for seven days', () => {
  const world = new World()
  const [sender, receiver] = [{ uid: 10086 }, { uid: 10087 }]
  expect(() => changeableApp(world, sender, 5)).toThrow('延迟转让中')
  expect(() => changeableApp(world, sender, 9)).toThrow('不存在')
  expect(binnedAppsOf(world, sender).map(({ id }) => id)).toEqual([7, 8, 9])

  vi.setSystemTime(Date.now() + DAY_MS)
  expect(appsOf(world, sender).map(({ id }) => id)).not.toContain(5)
  expect(changeableApp(world, receiver, 5).name).toBe('桌面便签')
  expect(binnedAppsOf(world, sender).map(({ id }) => id)).toEqual([7, 8])
})
