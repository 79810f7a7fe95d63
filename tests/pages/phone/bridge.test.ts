/*
 * Runs two journeys on each phone system through the bridge: a developer's first sign-in, and a
 * file's way up to the netdisk and back. Both compare what the screen shows with what reached the
 * service or the native side.
 */
import { randomBytes } from 'node:crypto'
import { act, entry, openDisk, row } from '../netdisk/words'
import { expect, test } from './phone'

for (const system of ['android', 'ios'] as const)
  test.describe(system, () => {
    test.use({ system })

    test('a first start leads through sign-in, and the phone remembers the mode', async ({ phone, page }) => {
      const errors: string[] = []
      page.on('pageerror', ({ message }) => errors.push(message))
      // The plus, ampersand, percent sign and blank have meanings of their own in a form-encoded
      // body, so a password encoded twice or not at all would reach the service changed.
      const password = 'a+b &中%'
      await phone.open()
      await phone.choose('查看完毕')
      expect(phone.called('SplashScreen.hide')).toHaveLength(1)
      await phone.top.getByRole('button', { name: '我是开发者' }).click()
      await phone.top.getByRole('checkbox', { name: '我已阅读并同意' }).click()
      await phone.top.getByLabel('账号', { exact: true }).fill('demo')
      await phone.top.getByLabel('密码', { exact: true }).fill(password)
      await phone.tap('登录')
      await phone.choose('我知道了')
      expect(phone.sent('login')).toMatchObject([{ pass: password }])

      await phone.top.getByLabel('密码', { exact: true }).fill('demo1234')
      await phone.tap('登录')
      await expect(phone.top).toHaveAttribute('data-route', 'pages/mine/mine')
      expect(phone.preferences.get('norv_app_mode')).toBe('developer')
      expect(errors).toEqual([])
    })

    test('a file goes up and comes down with the same bytes', async ({ phone, page }) => {
      // A number sign left unescaped would cut an address short, and random bytes show up a
      // transfer that treats the file as text.
      const file = { name: '安装 包#1.bin', mimeType: 'application/octet-stream', buffer: randomBytes(1_500_000) }
      await openDisk(phone)
      await phone.tap('上传文件')
      // The wait for the chooser must begin before the tap, or its event could pass unseen.
      const [chooser] = await Promise.all([page.waitForEvent('filechooser'), phone.choose(/选择文件/)])
      await chooser.setFiles(file)
      await phone.choose('开始上传')
      await row(phone, file.name).waitFor()
      await phone.choose('取消')
      expect(file.buffer.equals(Buffer.from(await entry(phone, file.name)!.content!.arrayBuffer()))).toBe(true)

      await act(phone, file.name, /^下载 /)
      await phone.choose('下载')
      const opened = () => phone.called('FileViewer.openDocumentFromLocalPath')
      await expect.poll(opened).toHaveLength(1)
      expect(file.buffer.equals(phone.disk.read(opened()[0]!.path))).toBe(true)
    })
  })
