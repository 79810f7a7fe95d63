// @vitest-environment node
import { expect, test } from 'vitest'
import { createService } from '~service/index'
import { replyWithAddresses } from '~service/addresses'

// A row with a single text relies on the default `sent = kept`: it must come back unchanged, as
// with an address that already has a host or a path inside a script call.
test.each([
  ['/files/faces/3.svg', 'https://a.test/files/faces/3.svg'],
  ['/files/goods/cup.webp', 'https://a.test/files/goods/cup.webp'],
  ['/random_image.php?seed=%E5%B1%B1', 'https://a.test/random_image.php?seed=%E5%B1%B1'],
  [
    '<img src="/random_image.php?seed=notice-1" alt="">',
    '<img src="https://a.test/random_image.php?seed=notice-1" alt="">',
  ],
  ['[img]/files/pictures/1', '[img]https://a.test/files/pictures/1'],
  ['/files/apps/tools.svg'],
  ['/static/res/libao.png'],
  ['https://b.test/files/faces/3.svg'],
  ['open("/files/logs/a.txt")'],
])('the local service sends %s', async (kept, sent = kept) => {
  expect(await replyWithAddresses({ kept }, 'https://a.test').json()).toEqual({ kept: sent })
})

test('each phone gets addresses under the host that it asked', async () => {
  // Both hosts ask the same service at the same time, so an origin kept in shared state by one
  // request would turn up in the other's answer.
  const service = createService()
  await Promise.all(
    ['http://localhost:5173', 'http://192.168.1.5:5173'].map(async origin => {
      const config = await (await service.fetch(new Request(`${origin}/app/api/appconfig.php`))).text()
      for (const folder of ['ads', 'music']) expect(config).toContain(`"${origin}/files/${folder}/`)
      // A quote directly before "/files/" would be an address that was left without its host.
      expect(config).not.toContain('"/files/')
    }),
  )
})
