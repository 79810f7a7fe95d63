import { afterEach, expect, test, vi } from 'vitest'
import { DAY_MS } from '@/api/time'
import { createService } from '../../../service'
import { appOf, appsOf, binnedAppsOf, changeableApp } from '../../../service/apps'
import { cardKeyStore } from '../../../service/card-keys'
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

test('what belongs to an application is locked with it, can still be read, and is nobody else’s to see', async () => {
  const { world, fetch } = createService()
  const [owner = '', other = ''] = world.accounts.map(account => world.signIn(account))
  const ask = async (act: string, fields: object, token = owner) =>
    (
      await fetch(new Request(`http://service/app/api/index.php?${new URLSearchParams({ act, token, ...fields })}`))
    ).json()
  const { keys, deleted } = cardKeyStore(world)
  const [key, binned] = [keys, deleted].map(some => some.find(({ appid }) => appid === 1)?.id)
  appOf(world, { uid: 10086 }, 1).transfer = { to: 10087, receiver: 'second', at: Date.now() + DAY_MS }

  const changes = {
    kami_toggle: { id: key, state: 'n' },
    kami_delete: { ids: key },
    kami_import: { appid: 1, kmlist: 'NEW', amount: 1 },
    kami_unbind_all: { danger_ticket: '' },
    kami_recycle_restore: { ids: binned },
    kami_recycle_clear: { danger_ticket: '' },
    kami_private_data_add: { appid: 1, title: '新', private_data: '["一"]' },
    kami_private_data_batch: { action: 'delete', ids: '[2,1]' },
    kami_device_add: { appid: 1, ban_type: 'device', device_code: 'NEW', ban_time: 1 },
    kami_device_unban: { id: 50 },
  }
  for (const [act, fields] of Object.entries(changes)) expect((await ask(act, fields)).msg, act).toContain('延迟转让中')
  // A global ban belongs to no application.
  expect(await ask('kami_device_unban', { id: 49 })).toMatchObject({ code: 0 })
  expect((await ask('kami_private_templates', { appid: 1 })).templates).not.toEqual([])
  expect((await ask('kami_private_templates', { appid: 1 }, other)).templates).toEqual([])
})
