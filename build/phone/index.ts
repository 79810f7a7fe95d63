import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import { build } from 'vite'
import app from '../../package.json' with { type: 'json' }
import { completeAndroid } from './android.ts'
import { completeIos } from './ios.ts'

const platforms = new Map([
  ['android', { complete: completeAndroid, next: 'Open android/ in Android Studio.' }],
  ['ios', { complete: completeIos, next: 'Open ios/App/App.xcodeproj in Xcode.' }],
])

/** Capacitor's command line needs Node.js 22, so it is no dependency: npx fetches it, and that Node.js where ours is older. */
function capacitor(...words: string[]) {
  const node = Number.parseInt(process.versions.node) < 22 ? ['-p', 'node@22'] : []
  const command = [
    '--yes',
    '--loglevel=error',
    ...node,
    '-p',
    `@capacitor/cli@${app.dependencies['@capacitor/core']}`,
    'cap',
    ...words,
  ]
  const { status, stdout, stderr, error } = spawnSync('npx', command, {
    encoding: 'utf8',
    shell: process.platform === 'win32',
  })
  if (status !== 0) throw new Error(`"cap ${words.join(' ')}" failed:\n${error?.message ?? stdout + stderr}`)
}

/** Builds the app whose source is at `root`, and makes or updates its native projects in the current folder. */
export async function makeProjects(root: string, names: string[]) {
  if (!names.length || !names.every(name => platforms.has(name)))
    throw new Error('Name the phone: npm run phone -- android (or ios, or both)')
  if (!/^[\w.-]+(:\d+)?$/.test(process.env.SERVICE_HOST ?? '')) {
    throw new Error(
      `SERVICE_HOST must be the host of the service, without https://, since a phone has no local service:\nSERVICE_HOST=example.com npm run phone -- ${names.join(' ')}`,
    )
  }

  await build({ root, logLevel: 'warn', build: { outDir: resolve('dist'), emptyOutDir: true } })
  for (const [name, { complete, next }] of platforms) {
    if (!names.includes(name)) continue
    if (!existsSync(name)) capacitor('add', name)
    await complete(app)
    // Last, because it copies the oldest iOS from the completed project into the plugins' package.
    capacitor('sync', name)
    console.log(`Version ${app.version} (${app.versionCode}) is ready. ${next}`)
  }
  if (!process.env.UPDATE_PUBLIC_KEY) console.log('Built without UPDATE_PUBLIC_KEY, it will take no hot updates.')
}
