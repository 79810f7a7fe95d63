/**
 * Hot updates on the phone: each is a folder named by its version code. Only a phone loads this file.
 *
 * The folder is entered anew at every start and never persisted (`persistServerBasePath`): iOS quits at launch when that
 * folder is gone, as after a restored backup. So a cold start always begins in the package's own files, which can leave
 * a broken update behind.
 */
import { App } from '@capacitor/app'
import { WebView } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { deviceStore } from './device-store'
import { toBase64 } from './files'

const FOLDER = 'updates'
const directory = Directory.LibraryNoCloud

/** The folder doesn't exist before the first update. */
const folderNames = () =>
  Filesystem.readdir({ path: FOLDER, directory }).then(
    ({ files }) => files.map(({ name }) => name),
    (): string[] => [],
  )
const remove = (name: string) => Filesystem.rmdir({ path: `${FOLDER}/${name}`, directory, recursive: true })

/** The version code of the update that has proved itself: it could offer the next one, and is never given up. */
const PROVED_KEY = 'hot_update_proved'
/** By version code, how often an update was started and didn't prove itself. Not in local storage, which the user can clear. */
const TRIES_KEY = 'hot_update_tries'
const MAX_TRIES = 2
const readTries = (): Record<string, number> => JSON.parse(deviceStore.get(TRIES_KEY) || '{}')
const saveTries = (tries: Record<string, number>) => deviceStore.set(TRIES_KEY, JSON.stringify(tries))

const isBroken = (code: number) => (readTries()[code] ?? 0) >= MAX_TRIES

/** The version code of the update that is being served; 0 for the package's own files. */
async function servedCode() {
  const { path } = await WebView.getServerBasePath()
  return Number(new RegExp(`/${FOLDER}/(\\d+)/?$`).exec(path)?.[1] ?? 0)
}

/** `running` is the code of what runs; `waiting` that of the newest usable update above it, or 0. */
async function versions() {
  const [{ build }, served, names] = await Promise.all([App.getInfo(), servedCode(), folderNames()])
  // An update counts with the code it was offered under, even if built with a lower one: else it would install forever.
  const running = Math.max(__VERSION_CODE__, Number(build) || 0, served)
  const waiting = Math.max(0, ...names.map(Number).filter(code => code > running && !isBroken(code)))
  return { running, waiting, served, names }
}

/** An update that only waits for the next start counts as installed. */
export async function installedVersions() {
  const { running, waiting } = await versions()
  return { code: Math.max(running, waiting), broken: Object.keys(readTries()).map(Number).filter(isBroken) }
}

/**
 * Switches to the update that has proved itself, and from there to a newer one. Tells whether it did: the web view is
 * then loading it.
 */
export async function enterNewest(reachService: () => Promise<unknown>): Promise<boolean> {
  const { running, waiting, names } = await versions()
  const proved = Number(deviceStore.get(PROVED_KEY))
  const next = proved > running && names.includes(String(proved)) ? proved : waiting
  if (!next) return false
  if (next !== proved) {
    const tries = readTries()
    const failed = tries[next] ?? 0
    // Counted beforehand, since a broken update can't report itself; but without a network none could prove itself.
    if (await reachService().catch(() => undefined)) await saveTries({ ...tries, [next]: failed + 1 })
    // An update that has failed before may show only a blank screen: stay with what works until the network is back.
    else if (failed) return false
  }
  const { uri } = await Filesystem.getUri({ path: `${FOLDER}/${next}`, directory })
  await WebView.setServerBasePath({ path: decodeURIComponent(new URL(uri).pathname) })
  return true
}

let settled: Promise<void> | undefined

/** What runs has proved itself. Only now may the older updates go, which it would have fallen back to. */
export const settle = () => (settled ??= sweep().catch(console.error))

async function sweep() {
  const { running, waiting, served, names } = await versions()
  await deviceStore.set(PROVED_KEY, String(served))
  await saveTries(Object.fromEntries(Object.entries(readTries()).filter(([code]) => Number(code) > running)))
  for (const name of names) if (![served, waiting].includes(Number(name))) await remove(name)
}

/** The folder gets its version's name only when it is whole. */
export async function writeUpdate(code: number, files: [name: string, content: Blob][]) {
  // What installs an update has proved itself. Later, the sweep would take the unfinished folder.
  await settle()
  const draft = `${code}.part`
  if ((await folderNames()).includes(draft)) await remove(draft)
  for (const [name, content] of files)
    await Filesystem.writeFile({
      path: `${FOLDER}/${draft}/${name}`,
      directory,
      data: await toBase64(content),
      recursive: true,
    })
  await Filesystem.rename({ from: `${FOLDER}/${draft}`, to: `${FOLDER}/${code}`, directory })
}
