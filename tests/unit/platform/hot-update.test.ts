import { createSign, generateKeyPairSync } from 'node:crypto'
import { beforeEach, expect, test, vi } from 'vitest'

const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
const installer = {
  versionCode: 0,
  applyHotUpdate: vi.fn(({ versionCode }: { uri: string, versionCode: number }) => Promise.resolve(void (installer.versionCode = versionCode))),
  hotUpdate: () => Promise.resolve({ versionCode: installer.versionCode }),
}
const served = new Map<string, Blob>()
const asked: string[] = []

// An iPhone with a build that knows its owner's key.
vi.mock('@/platform/device', () => ({ isNative: true, platformName: 'ios' }))
vi.mock('@capacitor/core', async original => ({ ...await original<object>(), registerPlugin: () => installer, Capacitor: { isPluginAvailable: () => true } }))
vi.mock('@capacitor/app', () => ({ App: { getInfo: () => Promise.resolve({ build: '1723' }) } }))
vi.mock('@/platform/signature', async (original) => {
  const signature = await original<typeof import('@/platform/signature')>()
  return { canCheckSignatures: true, isSigned: (content: Blob, given: Blob) => signature.isSigned(content, given, publicKey.export({ type: 'spki', format: 'pem' }).toString()) }
})
vi.mock('@/platform/files', () => ({
  saveFile: () => Promise.resolve(),
  savedFileUri: (name: string) => Promise.resolve(`file:///${name}`),
  download: (url: string) => {
    asked.push(url)
    return Promise.resolve({ status: served.has(url) ? 200 : 404, body: served.get(url) })
  },
}))
vi.mock('@/api/system/app-config')

const { fetchAppConfig } = await import('@/api/system/app-config')
const { useUpdateCheck } = await import('@/pages/settings/update/use-update-check')
const { onPage } = await import('../page')
const { findUpdate, readVersionCode, useInstallation } = await import('@/utils/app/update')
const { useUpdateOffer } = await import('@/pages/splash/use-update-offer')

const url = 'https://cdn.test/hot.zip'
const offer = { update: { wgt_url: url, wgt_version_code: 9000, wgt_force: true } }

beforeEach(() => {
  served.clear()
  asked.length = 0
  installer.applyHotUpdate.mockClear()
})

async function installOffer() {
  const update = findUpdate(offer, await readVersionCode())
  if (!update) throw new Error('No update was found')
  return useInstallation().installUpdate(update)
}

test('a hot update without a signature is not even fetched', async () => {
  served.set(url, new Blob(['package']))
  expect(await installOffer()).toBe('refused')
  expect(asked).toEqual([`${url}.sig`])
})

test.each([
  ['was changed on its way', 'changed', 9000],
  ['is an old one under a new version code', 'package', 1700],
])('a hot update that %s is not applied', async (_, content, signedAs) => {
  served.set(url, new Blob([content])).set(`${url}.sig`, signatureOf('package', signedAs))
  expect(await installOffer()).toBe('refused')
  expect(installer.applyHotUpdate).not.toHaveBeenCalled()
})

test('a signed hot update is applied once', async () => {
  served.set(url, new Blob(['package'])).set(`${url}.sig`, signatureOf('package'))
  expect(await installOffer()).toBe('installed')
  expect(installer.applyHotUpdate).toHaveBeenCalledWith({ uri: 'file:///update.zip', versionCode: 9000 })
  expect(findUpdate(offer, await readVersionCode())).toBeUndefined()
})

test('going on twice while an update installs itself starts it once', async () => {
  served.set(url, new Blob(['package'])).set(`${url}.sig`, signatureOf('package'))
  const enter = vi.fn()
  const { update, updateOrEnter } = useUpdateOffer(enter, () => Promise.resolve())
  update.value = findUpdate({ update: { ...offer.update, wgt_silent: true, wgt_autorestart: false } }, 1)
  updateOrEnter()
  updateOrEnter()
  await vi.waitFor(() => expect(enter).toHaveBeenCalled(), 2000)
  expect(installer.applyHotUpdate).toHaveBeenCalledOnce()
})

test.each([
  ['restarts the app', {}, 1],
  ['waits for the next start', { wgt_autorestart: false }, 0],
])('a hot update from the about page is asked for first, outlives the page and %s', async (_, switches, restarts) => {
  installer.versionCode = 0
  served.set(url, new Blob(['package'])).set(`${url}.sig`, signatureOf('package'))
  vi.mocked(fetchAppConfig).mockResolvedValue({ update: { ...offer.update, wgt_silent: true, ...switches } })
  const reload = vi.spyOn(location, 'reload').mockReset().mockImplementation(() => {})
  const { result: check, close } = onPage(useUpdateCheck)
  await check.checkUpdate()
  expect([check.showUpdate, asked]).toEqual([true, []])
  check.doUpdate()
  check.doUpdate()
  close()
  await vi.waitFor(() => expect(check.progress).toBeUndefined(), 4000)
  expect([installer.applyHotUpdate.mock.calls.length, reload.mock.calls.length]).toEqual([1, restarts])
})

test('a hot update never comes over an open line', () => {
  expect(findUpdate({ update: { ...offer.update, wgt_url: 'http://cdn.test/hot.zip' } }, 1)).toBeUndefined()
})

const signatureOf = (text: string, versionCode = 9000) => new Blob([new Uint8Array(createSign('sha256').update(`${versionCode}\n${text}`).sign(privateKey))])
