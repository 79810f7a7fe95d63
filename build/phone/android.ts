/*
 * Completes a generated Android project in place: it stamps the version, extends the manifest and
 * the main activity, then paints the icons and the launch screen. Text edits go through `edit`,
 * which reads a file, applies its changes in order and writes it only if none of them throws. An
 * anchor that isn't found therefore leaves that file as it was, while files finished earlier stay
 * changed. The project must exist beforehand, and a second run over its own result is expected to
 * work.
 */
import { readdirSync, rmSync } from 'node:fs'
import { appIcon, launchLogo, logo } from '../../art/drawings/logo.ts'
import config from '../../capacitor.config.ts'
import { edit, GROUND, paint, replace, replaceOr, unless, write, type Release } from './files.ts'

const MAIN = 'android/app/src/main'
const RES = `${MAIN}/res`
/**
 * Pixels per dp by the suffix of the resource folder: an icon of 48 dp is 72 pixels wide in hdpi
 * and 192 in xxxhdpi.
 */
const DENSITIES = { mdpi: 1, hdpi: 1.5, xhdpi: 2, xxhdpi: 3, xxxhdpi: 4 }

/** Sets an attribute of the first element of that name. */
const attribute = (element: string, name: string, value: string) =>
  replaceOr(
    new RegExp(`(<${element}\\s[^>]*android:${name}=")[^"]*`),
    `$1${value}`,
    replace(new RegExp(`<${element}(\\s+)`), `$&android:${name}="${value}"$1`),
  )

/**
 * The quotes belong to the test: without them, `android.hardware.camera` would count as present
 * once `android.hardware.camera.autofocus` is. An entry that is already there stays as it is, even
 * if `rest` differs.
 */
const uses = (kind: string, name: string, rest = '') =>
  unless(`"${name}"`, replace(/<\/manifest>/, `    <uses-${kind} android:name="${name}"${rest} />\n$&`))

export async function completeAndroid({ version, versionCode }: Release) {
  edit(
    'android/app/build.gradle',
    replace(/versionCode \d+/, `versionCode ${versionCode}`),
    replace(/versionName "[^"]*"/, `versionName "${version}"`),
  )
  edit(
    `${MAIN}/AndroidManifest.xml`,
    // Storage holds sign-in tokens.
    attribute('application', 'allowBackup', 'false'),
    attribute('activity', 'screenOrientation', 'portrait'),
    // The permission alone would make stores demand both features.
    uses('permission', 'android.permission.CAMERA'),
    uses('feature', 'android.hardware.camera', ' android:required="false"'),
    uses('feature', 'android.hardware.camera.autofocus', ' android:required="false"'),
    // Android 7 to 10 need these to save and to download.
    uses('permission', 'android.permission.READ_EXTERNAL_STORAGE', ' android:maxSdkVersion="29"'),
    uses('permission', 'android.permission.WRITE_EXTERNAL_STORAGE', ' android:maxSdkVersion="29"'),
    attribute('application', 'requestLegacyExternalStorage', 'true'),
    uses('permission', 'android.permission.REQUEST_INSTALL_PACKAGES'),
  )
  // Android 15 and later draw the app under the system's bars by themselves; older ones must be asked.
  edit(
    `${MAIN}/java/${config.appId.replaceAll('.', '/')}/MainActivity.java`,
    unless(
      'EdgeToEdge.enable',
      replace(
        /extends BridgeActivity \{\}/,
        `extends BridgeActivity {

    @Override
    protected void onCreate(android.os.Bundle savedInstanceState) {
        super.onCreate(savedInstanceState);
        androidx.activity.EdgeToEdge.enable(this);
    }
}`,
      ),
    ),
  )
  await icons()
  await launchScreen()
}

async function icons() {
  for (const [density, scale] of Object.entries(DENSITIES)) {
    const icon = `${RES}/mipmap-${density}/ic_launcher`
    await paint(`${icon}.png`, logo(), 48 * scale)
    await paint(`${icon}_round.png`, appIcon.round, 48 * scale)
    await paint(`${icon}_background.png`, appIcon.background, 108 * scale)
    await paint(`${icon}_foreground.png`, appIcon.foreground, 108 * scale)
  }
  // Both patterns also match what they put in, so a second run finds its anchors again.
  for (const name of ['ic_launcher', 'ic_launcher_round']) {
    edit(
      `${RES}/mipmap-anydpi-v26/${name}.xml`,
      replace(/<background [^>]*>/, '<background android:drawable="@mipmap/ic_launcher_background"/>'),
      replace(/<foreground [^>]*>/, '<foreground android:drawable="@mipmap/ic_launcher_foreground"/>'),
    )
  }
  // The two icon files now point to the painted mipmaps instead. `force` lets a later run pass
  // when these are already gone.
  for (const unused of [
    'drawable/ic_launcher_background',
    'drawable-v24/ic_launcher_foreground',
    'values/ic_launcher_background',
  ])
    rmSync(`${RES}/${unused}.xml`, { force: true })
}

/** The system draws it from a colour and a picture of 288 dp; a library does the same below Android 12. */
async function launchScreen() {
  // Android prefers a match in orientation to one in density, so a picture left in
  // `drawable-port-xhdpi` would win over the one painted below for `drawable-xhdpi`.
  for (const folder of readdirSync(RES))
    if (/^drawable($|-land|-port)/.test(folder)) rmSync(`${RES}/${folder}/splash.png`, { force: true })
  for (const [density, scale] of Object.entries(DENSITIES))
    await paint(`${RES}/drawable-${density}/splash.png`, launchLogo(108 / 288), 288 * scale)
  // One colour name in both folders lets the single style below follow the dark theme.
  for (const [folder, colour] of [
    ['values', GROUND.light],
    ['values-night', GROUND.dark],
  ]) {
    write(
      `${RES}/${folder}/launch.xml`,
      `<?xml version="1.0" encoding="utf-8"?>\n<resources>\n    <color name="launch_background">${colour}</color>\n</resources>\n`,
    )
  }
  // The replacement removes its own anchor, so without `unless` a second run would throw.
  edit(
    `${RES}/values/styles.xml`,
    unless(
      'windowSplashScreenBackground',
      replace(
        /<item name="android:background">@drawable\/splash<\/item>/,
        '<item name="windowSplashScreenBackground">@color/launch_background</item>\n        <item name="windowSplashScreenAnimatedIcon">@drawable/splash</item>',
      ),
    ),
  )
}
