/*
 * Takes signed update packages through finding, download, checks and installing, with the network
 * and the phone replaced by shared variables. publish puts a package and its signature into
 * served, download reads them from there and notes each address in asked, and writeUpdate records
 * the installed version code. The modules under test are imported dynamically, once the key pair
 * and the global with the public key exist.
 */
import { createSign, generateKeyPairSync } from 'node:crypto'
import { strToU8, zipSync } from 'fflate'
import { beforeEach, expect, test, vi } from 'vitest'

const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
let installedCode = 0
const writeUpdate = vi.fn(async (code: number, _files: [string, Blob][]) => void (installedCode = code))
const served = new Map<string, Blob>()
/**
 * The status for an address that isn't served: 404 makes an installation 'refused', 503 makes it
 * 'failed'.
 */
let missing = 404
const asked: string[] = []

// An iPhone with a build that knows its owner's key.
vi.mock('@/platform/device', () => ({ isNative: true, platformName: 'ios' }))
vi.stubGlobal('__UPDATE_PUBLIC_KEY__', publicKey.export({ type: 'spki', format: 'pem' }))
// The call is hoisted, but its factory runs at the first import of the module, when writeUpdate
// exists. A static import of the code under test would run it too early.
vi.mock('@/platform/hot-update', () => ({
  writeUpdate,
  installedVersions: async () => ({ code: installedCode, broken: [] }),
}))
vi.mock('@/platform/files', () => ({
  download: (url: string) => {
    asked.push(url)
    return Promise.resolve({ status: served.has(url) ? 200 : missing, body: served.get(url) })
  },
}))
vi.mock('@/platform/pause')
vi.mock('@/api/system/app-config')

const { fetchAppConfig } = await import('@/api/system/app-config')
const { useUpdateCheck } = await import('@/pages/settings/update/use-update-check')
const { onPage } = await import('../page')
const { findUpdate, readVersionCode, useInstallation } = await import('@/utils/app/update')
const { useUpdateOffer } = await import('@/pages/splash/use-update-offer')

const url = 'https://cdn.test/hot.zip'
const offer = { update: { wgt_url: url, wgt_version_code: 9000, wgt_force: true } }

const zipOf = (...names: string[]) => zipSync(Object.fromEntries(names.map(name => [name, strToU8(name)])))
/**
 * 'assets/' is an entry for the folder itself, which must not be among the files handed to
 * writeUpdate.
 */
const app = zipOf('index.html', 'assets/', 'assets/app.js')

/**
 * The signature covers the version code, a line feed and the package. Another signed or signedAs
 * gives a real signature that belongs to other content or another code.
 */
function publish(content = app, signed = content, signedAs = 9000) {
  const signature = createSign('sha256').update(`${signedAs}\n`).update(signed).sign(privateKey)
  served.set(url, new Blob([content])).set(`${url}.sig`, new Blob([new Uint8Array(signature)]))
}

beforeEach(() => {
  installedCode = 0
  missing = 404
  served.clear()
  asked.length = 0
  writeUpdate.mockClear()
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

test('a hot update whose signature the server fails to send can be tried again', async () => {
  missing = 503
  expect(await installOffer()).toBe('failed')
})

// The first two don't match their signature: one by its content, one because it is signed for 1700
// and offered as 9000. The others are signed correctly, so it is their content that has to be
// refused. A single path that leads out of the folder turns down the whole package.
test.each<[string, ...Parameters<typeof publish>]>([
  ['was changed on its way', zipOf('index.html', 'other.js'), app],
  ['is an old one under a new version code', app, app, 1700],
  ['is no zip', strToU8('package')],
  ['has no index.html at its top', zipOf('dist/index.html')],
  ...['../9001/index.html', 'assets/../../x', '/x', '..\\x', '%2e%2e/x'].map((path): [string, typeof app] => [
    `holds the path ${path}`,
    zipOf('index.html', path),
  ]),
])('a hot update that %s is not applied', async (_, ...made) => {
  publish(...made)
  expect(await installOffer()).toBe('refused')
  expect(writeUpdate).not.toHaveBeenCalled()
})

test('a hot update that finds no room can be tried again', async () => {
  publish()
  // The package passes its checks and only the writing fails, so the answer is 'failed', not
  // 'refused'.
  writeUpdate.mockRejectedValueOnce(new Error('No space left'))
  expect(await installOffer()).toBe('failed')
})

test('a signed hot update is applied once', async () => {
  publish()
  expect(await installOffer()).toBe('installed')
  expect(writeUpdate).toHaveBeenCalledWith(9000, [
    ['index.html', expect.any(Blob)],
    ['assets/app.js', expect.any(Blob)],
  ])
  // Installing moved the version code to 9000, so the same offer is no longer newer.
  expect(findUpdate(offer, await readVersionCode())).toBeUndefined()
})

test('going on twice while an update installs itself starts it once', async () => {
  publish()
  const enter = vi.fn()
  const { update, updateOrEnter } = useUpdateOffer(enter, () => Promise.resolve())
  update.value = findUpdate({ update: { ...offer.update, wgt_silent: true, wgt_autorestart: false } }, 1)
  updateOrEnter()
  updateOrEnter()
  await vi.waitFor(() => expect(enter).toHaveBeenCalled(), 2000)
  expect(writeUpdate).toHaveBeenCalledOnce()
})

test.each([
  ['restarts the app', {}, 1],
  ['waits for the next start', { wgt_autorestart: false }, 0],
])('a hot update from the about page is asked for first, outlives the page and %s', async (_, switches, restarts) => {
  publish()
  vi.mocked(fetchAppConfig).mockResolvedValue({ update: { ...offer.update, wgt_silent: true, ...switches } })
  // The spy outlives the first case. Without mockReset its one reload would be counted in the
  // second, which expects none.
  const reload = vi
    .spyOn(location, 'reload')
    .mockReset()
    .mockImplementation(() => {})
  const { result: check, close } = onPage(useUpdateCheck)
  await check.checkUpdate()
  // Though the offer is marked silent, it is shown, and nothing has been downloaded yet.
  expect([check.showUpdate, asked]).toEqual([true, []])
  check.doUpdate()
  check.doUpdate()
  close()
  await vi.waitFor(() => expect(check.progress).toBeUndefined(), 4000)
  expect([writeUpdate.mock.calls.length, reload.mock.calls.length]).toEqual([1, restarts])
})

test('a hot update never comes over an open line', () => {
  expect(findUpdate({ update: { ...offer.update, wgt_url: 'http://cdn.test/hot.zip' } }, 1)).toBeUndefined()
})
