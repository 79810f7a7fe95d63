import { rmSync } from 'node:fs'
import { appIcon, launchLogo } from '../../art/drawings/logo.ts'
import { edit, GROUND, paint, replace, replaceOr, unless, write, type Release } from './files.ts'

const APP = 'ios/App/App'
const OLDEST_IOS = '16.4'

/** Sets a key of Info.plist. */
function info(key: string, value: string | true) {
  const entry = `<key>${key}</key>\n\t${value === true ? '<true/>' : `<string>${value}</string>`}`
  return replaceOr(
    new RegExp(`<key>${key}</key>\\s*(<string>[^<]*</string>|<\\w+/>)`),
    entry,
    replace(/<\/dict>\s*<\/plist>/, `\t${entry}\n$&`),
  )
}

/** Sets a build setting in every configuration. */
const setting = (name: string, value: string | number) =>
  replace(new RegExp(`\\b${name} = [^;]*;`, 'g'), `${name} = ${value};`)

export async function completeIos({ version, versionCode }: Release) {
  edit(
    `${APP}.xcodeproj/project.pbxproj`,
    setting('MARKETING_VERSION', version),
    setting('CURRENT_PROJECT_VERSION', versionCode),
    setting('IPHONEOS_DEPLOYMENT_TARGET', OLDEST_IOS),
  )
  edit(
    `${APP}/Info.plist`,
    // The system's own sheets and menus speak the app's language.
    info('CFBundleDevelopmentRegion', 'zh_CN'),
    // The camera plugin refuses to work without all three.
    info('NSCameraUsageDescription', '用于扫描二维码，以及拍摄头像和要发送的图片'),
    info('NSPhotoLibraryUsageDescription', '用于从相册选择头像、二维码和要发送的图片'),
    info('NSPhotoLibraryAddUsageDescription', '用于将图片和海报保存到相册'),
    // The system's file chooser offers to film, and iOS ends an app that records sound without this text.
    info('NSMicrophoneUsageDescription', '用于在拍摄要上传的视频时录制声音'),
    // Together they show saved documents in "文件".
    info('UIFileSharingEnabled', true),
    info('LSSupportsOpeningDocumentsInPlace', true),
  )
  privacyManifest()
  await pictures()
}

/** Why the app uses what Apple wants a reason for: its own preferences, and the times of its own files. */
function privacyManifest() {
  const reasons = Object.entries({ UserDefaults: 'CA92.1', FileTimestamp: 'C617.1' }).map(
    ([category, reason]) => `
		<dict>
			<key>NSPrivacyAccessedAPIType</key>
			<string>NSPrivacyAccessedAPICategory${category}</string>
			<key>NSPrivacyAccessedAPITypeReasons</key>
			<array>
				<string>${reason}</string>
			</array>
		</dict>`,
  )
  const name = 'PrivacyInfo.xcprivacy'
  write(
    `${APP}/${name}`,
    `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
	<key>NSPrivacyTracking</key>
	<false/>
	<key>NSPrivacyAccessedAPITypes</key>
	<array>${reasons.join('')}
	</array>
</dict>
</plist>
`,
  )

  // Xcode packs only what its project names: as a file, in a group, and among the resources. Any unused ids will do.
  const file = `4E0F5A010000000000000001 /* ${name} */`
  const resource = `4E0F5A010000000000000002 /* ${name} in Resources */`
  edit(
    `${APP}.xcodeproj/project.pbxproj`,
    unless(
      `${file} = {`,
      replace(
        /\/\* End PBXFileReference section/,
        `\t\t${file} = {isa = PBXFileReference; lastKnownFileType = text.xml; path = ${name}; sourceTree = "<group>"; };\n$&`,
      ),
    ),
    unless(
      `${resource} = {`,
      replace(/\/\* End PBXBuildFile section/, `\t\t${resource} = {isa = PBXBuildFile; fileRef = ${file}; };\n$&`),
    ),
    unless(`${file},`, replace(/(\t+)\w+ \/\* Info\.plist \*\/,/, `$&\n$1${file},`)),
    unless(`${resource},`, replace(/(\t+)\w+ \/\* Assets\.xcassets in Resources \*\/,/, `$&\n$1${resource},`)),
  )
}

async function pictures() {
  const icon = `${APP}/Assets.xcassets/AppIcon.appiconset`
  const splash = `${APP}/Assets.xcassets/Splash.imageset`
  const contents = (folder: string, images: object[]) =>
    write(`${folder}/Contents.json`, JSON.stringify({ images, info: { author: 'xcode', version: 1 } }, null, 2))
  // Changes nothing, but fails if the launch screen no longer shows this picture.
  edit(`${APP}/Base.lproj/LaunchScreen.storyboard`, replace(/contentMode="scaleAspectFill"[^>]* image="Splash"/, '$&'))
  for (const folder of [icon, splash]) rmSync(folder, { recursive: true, force: true })

  // The App Store refuses an icon with an alpha channel.
  await paint(`${icon}/icon.png`, appIcon.square, 1024, GROUND.light)
  contents(icon, [{ filename: 'icon.png', idiom: 'universal', platform: 'ios', size: '1024x1024' }])

  // The square fills the screen's height, so the logo stands where index.html has it.
  for (const [look, ground] of Object.entries(GROUND))
    await paint(`${splash}/${look}.png`, launchLogo(0.128, 0.42), 2400, ground)
  contents(splash, [
    { filename: 'light.png', idiom: 'universal' },
    { filename: 'dark.png', idiom: 'universal', appearances: [{ appearance: 'luminosity', value: 'dark' }] },
  ])
}
