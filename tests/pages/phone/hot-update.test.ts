/*
 * Takes updates of the app's web files from offer to restart, on top of an installed package. Each
 * test publishes a signed zip, opens the app and then closes and reopens it with cold starts,
 * which go back to the package's files but leave the phone's disk as it was. A mark in index.html
 * tells which files are running, and the folder list tells which updates are still kept. An offer
 * has to be published before the start that is to find it.
 */
import { sign } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { zipSync } from 'fflate'
import manifest from '../../../package.json' with { type: 'json' }
import type { AppConfigUpdate } from '../../../src/api/system/app-config'
import { expect, PACKAGE_FOLDER, test, type Phone } from './phone'

const FIRST = manifest.versionCode + 1
const SECOND = FIRST + 1

// Every update writes some hundred files through the bridge, and every start loads the app anew.
test.slow()

/** The built app without its pictures, marked in its index.html. Its own version code stays the package's, below the offered one. */
function appFiles(code: number) {
  const read = (name: string) => readFileSync(join(PACKAGE_FOLDER, name))
  return {
    'index.html': Buffer.from(String(read('index.html')).replace('<html', `<html data-update="${code}"`)),
    ...Object.fromEntries(
      readdirSync(join(PACKAGE_FOLDER, 'assets')).map(name => [`assets/${name}`, read(`assets/${name}`)]),
    ),
  }
}

/** Signs and offers an update. Gives a count of its downloads. */
function publish(
  phone: Phone,
  code: number,
  switches: AppConfigUpdate,
  files: Record<string, Uint8Array> = appFiles(code),
) {
  const url = `https://download.norv.test/${code}.zip`
  const zip = zipSync(files, { level: 1 })
  let downloads = 0
  phone.web.set(url, () => {
    downloads++
    return new Response(zip)
  })
  // The signature covers the version code, a line feed and the zip's bytes, in this order, so a
  // changed code spoils it as much as a changed zip.
  phone.web.set(
    `${url}.sig`,
    () =>
      new Response(
        sign('sha256', Buffer.concat([Buffer.from(`${code}\n`), zip]), process.env.UPDATE_PRIVATE_KEY ?? ''),
      ),
  )
  // Replaces the whole former offer, so the switches of an earlier one don't carry over.
  Object.assign(phone.service.world.config, {
    notice_show: false,
    splash: { duration: 1 },
    update: { wgt_url: url, wgt_version_code: code, ...switches },
  })
  return () => downloads
}

const folders = (phone: Phone) => phone.disk.list('LIBRARY_NO_CLOUD', 'updates')
const update = ({ page }: Phone, code: number) => page.locator(`html[data-update="${code}"]`)

/** Waits until the app is past its start, in the files of that update, or else in the package's own. */
async function entered(phone: Phone, code?: number) {
  const files = code ? update(phone, code) : phone.page.locator('html:not([data-update])')
  await files.locator('[data-route="pages/login/login"]').waitFor()
}

for (const system of ['android', 'ios'] as const)
  test.describe(system, () => {
    test.use({ system })

    test('a hot update is installed once and runs at every start, until a package as new is installed', async ({
      phone,
    }) => {
      const downloads = publish(phone, FIRST, { wgt_force: true })
      await phone.open('', { norv_app_mode: 'developer' })
      await phone.choose('立即更新')
      await entered(phone, FIRST)
      // The app is closed during its launch, more often than a broken update may fail.
      for (let start = 0; start < 3; start++) {
        await phone.coldStart()
        // Attached means that the document is there, not that the app is past its start, so the
        // next cold start cuts the launch short.
        await update(phone, FIRST).waitFor({ state: 'attached' })
      }
      await phone.coldStart()
      await entered(phone, FIRST)

      // The native build now equals the update's code, so the package counts as new enough and the
      // update's folder is cleared away.
      phone.build = String(FIRST)
      await phone.coldStart()
      await entered(phone)
      await expect.poll(() => folders(phone)).toEqual([])
      expect(downloads()).toBe(1)
      expect(phone.called('WebView.persistServerBasePath')).toEqual([])
    })
  })

/**
 * The first kind has a script that fails to parse; the second runs, but asks for no.php in place
 * of its config.
 */
const brokenUpdates: Record<string, Record<string, Uint8Array>> = {
  "doesn't start": { 'index.html': Buffer.from(`<html data-update="${SECOND}"><script>(</script>`) },
  "can't reach the service": Object.fromEntries(
    Object.entries(appFiles(SECOND)).map(([name, content]) => [
      name,
      name.endsWith('.js') ? Buffer.from(String(content).replaceAll('appconfig.php', 'no.php')) : content,
    ]),
  ),
}
for (const [fault, files] of Object.entries(brokenUpdates))
  test(`an update that twice ${fault} is left for the one before it, and not offered again`, async ({ phone }) => {
    publish(phone, FIRST, { wgt_silent: true })
    await phone.open('', { norv_app_mode: 'developer' })
    await entered(phone, FIRST)

    const downloads = publish(phone, SECOND, { wgt_silent: true, wgt_force: true }, files)
    await phone.coldStart()
    await update(phone, SECOND).waitFor({ state: 'attached' })
    // Without a network it isn't tried again.
    phone.service.faults.set('*', { answer: 'nothing' })
    // The launch just before was the first failure. This start goes to the older update and
    // doesn't count, so it takes the next one with a network to make the second failure.
    await phone.coldStart()
    await update(phone, FIRST).getByText('网络连接失败').waitFor()
    phone.service.faults.clear()
    await phone.coldStart()
    await update(phone, SECOND).waitFor({ state: 'attached' })
    // The first round shows the fall back, the second that the dropped update isn't tried again.
    for (let start = 0; start < 2; start++) {
      await phone.coldStart()
      await entered(phone, FIRST)
    }
    expect([downloads(), folders(phone)]).toEqual([1, [String(FIRST)]])
  })

test('starts without a network cost a new update nothing', async ({ phone }) => {
  publish(phone, FIRST, { wgt_silent: true, wgt_autorestart: false })
  await phone.open('', { norv_app_mode: 'developer' })
  await entered(phone)
  phone.service.faults.set('*', { answer: 'nothing' })
  // Three starts are one more than the two failures that make the app give up an update.
  for (let start = 0; start < 3; start++) {
    await phone.coldStart()
    await update(phone, FIRST).getByText('网络连接失败').waitFor()
  }
  phone.service.faults.clear()
  await phone.coldStart()
  await entered(phone, FIRST)
})

test('a half-written update is never entered; written again, it waits for the next start and replaces the older one', async ({
  phone,
  page,
}) => {
  publish(phone, FIRST, { wgt_silent: true })
  await phone.open('', { norv_app_mode: 'developer' })
  await entered(phone, FIRST)

  // The app is closed when index.html is written and the rest isn't.
  const files = phone.native.Filesystem!
  const writeFile = files.writeFile!
  // Index.html gets through; the first other file to be written settles this promise and is itself
  // left unanswered, so the install hangs at a known point.
  const stuck = new Promise<void>(
    resolve =>
      (files.writeFile = options =>
        options.path.endsWith('index.html') ? writeFile(options) : new Promise(() => resolve())),
  )
  publish(phone, SECOND, { wgt_autorestart: false })
  await phone.coldStart()
  await phone.choose('立即更新')
  await stuck
  expect(folders(phone)).toHaveLength(2)
  // Put back before the next start, because the second try has to write the files in full.
  files.writeFile = writeFile

  await phone.coldStart()
  await update(phone, FIRST).getByRole('dialog', { name: '版本更新' }).waitFor()
  await expect.poll(() => folders(phone)).toEqual([String(FIRST)])
  await phone.choose('立即更新')
  // With the automatic restart off, the new files are merely laid ready, and the running page
  // stays on the older update until the next cold start.
  await entered(phone, FIRST)
  await expect(page.getByRole('dialog')).toBeHidden()

  await phone.coldStart()
  await entered(phone, SECOND)
  await expect.poll(() => folders(phone)).toEqual([String(SECOND)])
})
