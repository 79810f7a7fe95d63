/*
 * Runs the script that generates the Android and iOS projects, in a temporary folder, and inspects
 * the resulting files as text, bytes and pictures. The folder is filled once before the tests and
 * shared by them all, so their order matters: the first ones read the fresh projects, and the last
 * two edit them. Paths are relative to that folder, and the helpers resolve them.
 */
import { execFile } from 'node:child_process'
import { createHash } from 'node:crypto'
import {
  copyFileSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { promisify } from 'node:util'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import app from '../../package.json' with { type: 'json' }

const MAIN = 'android/app/src/main'
const MANIFEST = `${MAIN}/AndroidManifest.xml`
const GRADLE = 'android/app/build.gradle'
const APP = 'ios/App/App'
const XCODE = `${APP}.xcodeproj/project.pbxproj`

const folder = mkdtempSync(join(tmpdir(), 'norv-phone-'))
const at = (path: string) => join(folder, path)
const read = (path: string) => readFileSync(at(path), 'utf8')
/**
 * Replaces every occurrence, since a version or a signing style can stand in a project more than
 * once. A text that isn't found leaves the file as it was, without an error.
 */
const change = (path: string, from: string, to: string) => writeFileSync(at(path), read(path).replaceAll(from, to))
/**
 * The given folder stays at the front of each path, so the results can be passed to `read` and
 * `at`, and one root can be exchanged for another.
 */
const filesIn = (path: string) =>
  readdirSync(at(path), { recursive: true, encoding: 'utf8' })
    .map(file => `${path}/${file}`)
    .filter(file => statSync(at(file)).isFile())

/** Runs a script as from a shell, where the test runner hasn't set its own NODE_ENV. */
const run = (script: string, words: string[], SERVICE_HOST = 'service.example') =>
  promisify(execFile)(process.execPath, [resolve(script), ...words], {
    cwd: folder,
    env: { ...process.env, NODE_ENV: undefined, SERVICE_HOST },
  })
/**
 * Leaving out the host gives the default one. An empty string doesn't trigger a default parameter,
 * so it reaches the script as an empty SERVICE_HOST.
 */
const phone = (words: string[], host?: string) => run('scripts/phone.mjs', words, host)

beforeAll(async () => {
  for (const file of ['package.json', 'capacitor.config.ts']) copyFileSync(file, at(file))
  // The script works in the temporary folder and finds its packages through this link. A junction
  // is what Windows lets an ordinary user create; other systems ignore the type.
  symlinkSync(resolve('node_modules'), at('node_modules'), 'junction')
  await phone(['android', 'ios'])
})
afterAll(() => rmSync(folder, { recursive: true, force: true }))

// A refusal must come as exit code 1 with the reason on stderr: no host, a host with its scheme,
// no platform, or an unknown one.
test.each([
  [['android'], '', 'SERVICE_HOST'],
  [['ios'], 'https://service.example', 'without https://'],
  [[], 'service.example', 'android (or ios'],
  [['windows'], 'service.example', 'android (or ios'],
])('%j with the host "%s" stops and says why', async (words, host, reason) => {
  await expect(phone(words, host)).rejects.toMatchObject({ code: 1, stderr: expect.stringContaining(reason) })
})

test('core and both platforms are pinned to one version', () => {
  const core = app.dependencies['@capacitor/core']
  // Digits and dots only: a range such as ^1.2.3 would let the three packages drift apart.
  expect(core).toMatch(/^[\d.]+$/)
  expect(app.devDependencies).toMatchObject({ '@capacitor/android': core, '@capacitor/ios': core })
})

test('both projects hold the very files that a build for the web gives', async () => {
  // `resolve()` gives the repository root, because the test runner's own working directory is
  // there, while the child process runs in the temporary folder.
  await run('node_modules/vite/bin/vite.js', ['build', resolve(), '--outDir', at('web')])
  const built = filesIn('web')
  // The chunks are searched as one text, since the host and the version code can end up in any of
  // them.
  const code = built
    .filter(file => file.endsWith('.js'))
    .map(read)
    .join()
  expect(code.includes('service.example')).toBe(true)
  expect(code.includes(`VERSION_CODE:${app.versionCode}`)).toBe(true)
  for (const path of [`${MAIN}/assets/public`, `${APP}/public`]) {
    // Only the first "web" in a path is replaced, which is the leading folder: web/index.html
    // becomes ios/App/App/public/index.html. A built file missing from a project makes the read
    // throw; a differing one is listed by name.
    const other = built.filter(file => !readFileSync(at(file)).equals(readFileSync(at(file.replace('web', path)))))
    expect(other, path).toEqual([])
  }
})

test('the Android project has its version, its permissions and no backup', () => {
  expect(read(GRADLE)).toMatch(`versionCode ${app.versionCode}\n        versionName "${app.version}"`)
  const manifest = read(MANIFEST)
  // The whole list is compared, so a permission that a plugin or template adds also fails here, as
  // does a change of order.
  expect(manifest.match(/(?<=permission\.)\w+/g)).toEqual([
    'INTERNET',
    'CAMERA',
    'READ_EXTERNAL_STORAGE',
    'WRITE_EXTERNAL_STORAGE',
    'REQUEST_INSTALL_PACKAGES',
  ])
  // Both storage permissions end at API level 29.
  expect(manifest.match(/_STORAGE" android:maxSdkVersion="29"/g)).toHaveLength(2)
  expect(manifest).toMatch('"android.hardware.camera" android:required="false"')
  expect(manifest).toMatch(/<application[^>]*allowBackup="false"/)
  expect(manifest).toMatch(/<application[^>]*requestLegacyExternalStorage="true"/)
  expect(manifest).toMatch(/<activity[^>]*screenOrientation="portrait"/)
  expect(manifest).not.toMatch(/Cleartext|networkSecurityConfig/)
  expect(read(`${MAIN}/java/com/norv/verify/MainActivity.java`)).toMatch('EdgeToEdge.enable(this)')
  expect(read(`${MAIN}/assets/capacitor.plugins.json`)).toMatch('ScreenOrientationPlugin')
  // What is shared, viewed or installed lies in the cache.
  expect(read(`${MAIN}/res/xml/file_paths.xml`)).toMatch(/<cache-path [^>]*path="\."/)
})

test('the iOS project has its version, its usage texts and its privacy manifest', () => {
  const project = read(XCODE)
  // A project file repeats a setting for each build configuration. The set folds equal values into
  // one, so a single configuration left behind shows up as a second entry.
  const settings = (name: string) => [...new Set(project.match(new RegExp(`(?<=${name} = )[^;]+`, 'g')))]
  expect(['MARKETING_VERSION', 'CURRENT_PROJECT_VERSION', 'IPHONEOS_DEPLOYMENT_TARGET'].map(settings)).toEqual([
    [app.version],
    [`${app.versionCode}`],
    ['16.4'],
  ])
  expect(read('ios/App/CapApp-SPM/Package.swift')).toMatch('.iOS(.v16)')

  const info = read(`${APP}/Info.plist`)
  // The text must begin with a Chinese character, which rules out an empty string or an English
  // placeholder.
  for (const use of ['Camera', 'PhotoLibrary', 'PhotoLibraryAdd'])
    expect(info).toMatch(new RegExp(`<key>NS${use}UsageDescription</key>\\s*<string>\\p{sc=Han}`, 'u'))
  for (const key of ['UIFileSharingEnabled', 'LSSupportsOpeningDocumentsInPlace'])
    expect(info).toMatch(new RegExp(`<key>${key}</key>\\s*<true/>`))
  expect(info).toMatch(
    /<key>UISupportedInterfaceOrientations<\/key>\s*<array>(\s*<string>\w+<\/string>)*\s*<string>\w+LandscapeRight/,
  )
  expect(info).not.toMatch('NSAppTransportSecurity')

  // The `s` flag lets the dots run across lines, so each reason has to follow its own category, in
  // this order.
  expect(read(`${APP}/PrivacyInfo.xcprivacy`)).toMatch(/UserDefaults<.*CA92\.1.*FileTimestamp<.*C617\.1/s)
  // Follows the identifiers through the project: the file reference leads to the build file made
  // from it. The first must be listed in the App group and the second in the resources phase, or
  // Xcode wouldn't copy the manifest into the app.
  const file = /(\w+) [^\n]*path = PrivacyInfo.xcprivacy;/.exec(project)?.[1]
  const resource = new RegExp(`(\\w+) [^\\n]*fileRef = ${file}`).exec(project)?.[1]
  expect(project).toMatch(new RegExp(`children = \\([^)]*${file}[^)]*\\);\\s*path = App;`))
  expect(project).toMatch(new RegExp(`isa = PBXResourcesBuildPhase;[^}]*${resource}`))
})

test("every icon and launch screen is the app's own, light and dark", async () => {
  const pictures = [...filesIn(`${MAIN}/res`), ...filesIn(`${APP}/Assets.xcassets`)].filter(file =>
    file.endsWith('.png'),
  )
  expect(pictures).toHaveLength(28)
  for (const file of pictures.filter(file => !file.endsWith('_foreground.png'))) {
    // Without alpha each pixel is three bytes, so every third place is a red value, followed by
    // green and blue. Violet means red above green and blue more than 100 above red: 110, 80, 230
    // passes, while grey or white can't.
    const { data } = await sharp(at(file)).resize(96).removeAlpha().raw().toBuffer({ resolveWithObject: true })
    expect(
      data.some((red, place) => place % 3 === 0 && red > data[place + 1]! && data[place + 2]! > red + 100),
      `the tile's violet in ${file}`,
    ).toBe(true)
  }
  expect(read(`${MAIN}/res/mipmap-anydpi-v26/ic_launcher.xml`)).toMatch('@mipmap/ic_launcher_background')
  expect(read(`${MAIN}/res/values/styles.xml`)).toMatch('@color/launch_background')
  expect(read(`${MAIN}/res/values-night/launch.xml`)).toMatch('#000000')
  // The App Store takes a 1024 pixel icon without transparency.
  expect(await sharp(at(`${APP}/Assets.xcassets/AppIcon.appiconset/icon.png`)).metadata()).toMatchObject({
    width: 1024,
    hasAlpha: false,
  })
  const splash = `${APP}/Assets.xcassets/Splash.imageset`
  // In an asset catalog the entry with `appearances` is the variant for a certain appearance, here
  // the dark one. Its red channel must average below 10 of 255, nearly black.
  const dark = JSON.parse(read(`${splash}/Contents.json`)).images.find((image: object) => 'appearances' in image)
  expect((await sharp(at(`${splash}/${dark.filename}`)).stats()).channels[0]?.mean).toBeLessThan(10)
})

test("a second run brings an older project up to date, keeps the developer's settings and adds nothing twice", async () => {
  // Maps each path to the hash of its content, so an added or missing file breaks the equality as
  // much as a changed one.
  const digests = () =>
    Object.fromEntries(
      [...filesIn('android'), ...filesIn('ios')].map(file => [
        file,
        createHash('sha256')
          .update(readFileSync(at(file)))
          .digest('hex'),
      ]),
    )
  // The signing style is changed before the snapshot, so the second run has to keep it. The edits
  // after the snapshot imitate an older project, and the run has to undo them: the old version,
  // the old usage texts and a leftover web file.
  change(XCODE, 'CODE_SIGN_STYLE = Automatic;', 'CODE_SIGN_STYLE = Manual;')
  const first = digests()
  for (const file of [GRADLE, XCODE]) change(file, app.version, '0.9')
  change(`${APP}/Info.plist`, '用于', '旧的')
  writeFileSync(at(`${APP}/public/old.js`), '')
  await phone(['android', 'ios'])
  expect(digests()).toEqual(first)
})

// Stays last, because it leaves the Gradle file without the text that the script looks for, and
// any later run for Android would fail on it.
test('a template without an anchor is an error that names the file', async () => {
  change(GRADLE, 'versionCode', 'buildNumber')
  await expect(phone(['android'])).rejects.toMatchObject({
    code: 1,
    stderr: expect.stringContaining(`${GRADLE}: nothing matches /versionCode`),
  })
})
