/*
 * Follows an update that comes as a whole package, from the offer to the installer, or on an
 * iPhone to the package's address. The offer is put into the service's config before the app asks
 * for it, and the download is steered by swapping the native method or by answering the request
 * for the package. What was handed over is read from the recorded calls to the file viewer and
 * from the phone's disk.
 */
import manifest from '../../../package.json' with { type: 'json' }
import { demoStates } from '../../../service/system/config'
import { NativeError } from './disk'
import { expect, test, type Phone } from './phone'

const url = demoStates.update.update.url!

const offerOf = ({ page }: Phone) => page.getByRole('dialog', { name: '版本更新' })
const progressOf = ({ page }: Phone) => page.getByRole('dialog', { name: '正在更新' })
/**
 * Gives the extension and the text of each file that was opened. Reading a path without a file
 * throws, so a listed package has really been written.
 */
const handedOver = (phone: Phone) =>
  phone
    .called('FileViewer.openDocumentFromLocalPath')
    .map(({ path }) => [path.split('.').pop(), String(phone.disk.read(path))])

async function start(phone: Phone, config: object) {
  // The assignment is shallow, so a given update replaces the whole former one. It has to come
  // before the app opens, which reads the config during its start.
  Object.assign(phone.service.world.config, config, { notice_show: false, splash: { duration: 1 } })
  await phone.open('', { norv_app_mode: 'developer' })
}

/** Makes the package's downloads wait. Gives a function for each, which answers it with a status. */
function holdDownloads(phone: Phone) {
  const answers: ((status: number) => void)[] = []
  // Each request adds one entry, so the length of the list counts the downloads, and a request
  // stays open until its entry is called.
  phone.web.set(url, () => new Promise(resolve => answers.push(status => resolve(new Response('package', { status })))))
  return answers
}

test('a native project with version code 1 is not taken for ancient', async ({ phone }) => {
  // The native build is 1 while the minimum is the package's own version code, so a start that
  // went by the build alone could stop at the offer.
  await start(phone, {
    update: { url, version_code: manifest.versionCode, min_version_enabled: true, min_version: manifest.versionCode },
  })
  await expect(phone.top).toHaveAttribute('data-route', 'pages/login/login')
})

test('a forced package says why it failed, is handed to the installer, and stays on offer', async ({ phone, page }) => {
  const transfer = phone.native.FileTransfer!
  const downloadFile = transfer.downloadFile!
  transfer.downloadFile = () => Promise.reject(new NativeError('The user denied the permission', 'OS-PLUG-FLTR-0006'))
  await start(phone, demoStates['forced-update'])
  await expect(offerOf(phone).getByRole('button')).toHaveText(['立即更新'])
  await phone.choose('立即更新')
  await expect(page.getByText('请允许存储权限后重试').last()).toBeVisible()

  // The real method runs again, but no answer is set for the address yet, so the fetch ends in an
  // error response and the app blames the network.
  transfer.downloadFile = downloadFile
  await phone.choose('立即更新')
  await expect(page.getByText('网络错误，请检查网络').last()).toBeVisible()

  const answers = holdDownloads(phone)
  await phone.choose('立即更新')
  await expect.poll(() => answers).toHaveLength(1)
  // 2 ** 20 of 2 ** 22 bytes is 1 MB of 4 MB, hence the 25%.
  phone.emit('FileTransfer.progress', { url, bytes: 2 ** 20, contentLength: 2 ** 22 })
  await expect(progressOf(phone)).toContainText('下载中 1.0M/4.0M (25%)')
  answers[0]!(200)
  await expect(offerOf(phone)).toBeVisible()
  expect([handedOver(phone), phone.called('App.exitApp')]).toEqual([[['apk', 'package']], []])

  phone.pressBack()
  await expect.poll(() => phone.called('App.exitApp')).toHaveLength(1)
})

test('a package that is not forced is handed over, and the app goes on', async ({ phone }) => {
  phone.web.set(url, () => new Response('package'))
  await start(phone, demoStates.update)
  await phone.choose('立即更新')
  await expect(phone.top).toHaveAttribute('data-route', 'pages/login/login')
  expect(handedOver(phone)).toEqual([['apk', 'package']])
})

test('a forced update without a package can be asked for again', async ({ phone, page }) => {
  await start(phone, { update: { version_code: 9999, force: true } })
  await phone.choose('重新检查')
  await expect(page.getByText('新版本安装包尚未发布，请稍后再试').last()).toBeVisible()
  phone.service.world.config.update = {}
  await phone.choose('重新检查')
  await expect(phone.top).toHaveAttribute('data-route', 'pages/login/login')
})

test('on the about page a refused download is offered again; the next goes on while the page is closed, and is handed over once', async ({
  phone,
  page,
}) => {
  const answers = holdDownloads(phone)
  phone.service.world.config.update = demoStates.update.update
  const progress = progressOf(phone)
  async function accept(count: number) {
    await phone.tap(/^检查更新/)
    await phone.choose('立即更新')
    await expect.poll(() => answers).toHaveLength(count)
  }
  await phone.open('/pages/settings/settings')
  await phone.tap(/^关于 APP/)
  await accept(1)
  answers[0]!(503)
  await expect(page.getByText('下载失败，请重试')).toBeVisible()
  await expect(progress).toBeHidden()

  // The refused request stays in the list, so this second try is entry 1 and the count goes to 2.
  await accept(2)
  await expect(progress).toContainText('准备下载...')
  phone.pressBack()
  await expect(progress).toBeHidden()
  await phone.tap(/^关于 APP/)
  await expect(progress).toContainText('正在获取并安装新版本...')
  answers[1]!(200)
  await expect(progress).toBeHidden()
  // Two requests and one opened file: the reopened page joined the running download instead of
  // starting a third.
  expect([answers.length, handedOver(phone)]).toEqual([2, [['apk', 'package']]])
  await expect(phone.top).toHaveAttribute('data-route', 'pages/settings/about')
})

test.describe('an iPhone', () => {
  test.use({ system: 'ios' })

  test("is sent to the package's address", async ({ phone, page }) => {
    phone.web.set(url, () => new Response('store page'))
    await start(phone, demoStates['forced-update'])
    const [opened] = await Promise.all([page.waitForEvent('popup'), phone.choose('立即更新')])
    expect(opened.url()).toBe(url)
    await expect(offerOf(phone)).toBeVisible()
  })
})
