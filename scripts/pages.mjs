// Builds the app and uses its pages in a real browser. What follows the command goes to the test tool.
import { spawnSync } from 'node:child_process'
import { generateKeyPairSync } from 'node:crypto'
import { rmSync } from 'node:fs'
import { findBrowser, freePort } from './browser.mjs'

const port = freePort()
const folder = `node_modules/.cache/pages-${port}`
// The tests sign their hot updates with a key made for this run.
const { publicKey, privateKey } = generateKeyPairSync('ec', {
  namedCurve: 'P-256',
  publicKeyEncoding: { type: 'spki', format: 'pem' },
  privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
})
const env = {
  ...process.env,
  CHROMIUM: findBrowser(),
  PORT: port,
  APP_FOLDER: folder,
  UPDATE_PUBLIC_KEY: publicKey,
  UPDATE_PRIVATE_KEY: privateKey,
}
const run = (...words) => spawnSync('npx', words, { stdio: 'inherit', env }).status ?? 1

const status =
  run('vite', 'build', '--mode', 'test', '--outDir', folder, '--logLevel', 'warn', '--bypass-lock') ||
  run('playwright', 'test', ...process.argv.slice(2))
rmSync(folder, { recursive: true, force: true })
process.exit(status)
