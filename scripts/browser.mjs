import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

function onPath() {
  return (process.env.PATH ?? '').split(delimiter).flatMap(folder => NAMES.map(name => join(folder, name))).find(existsSync)
}

function run(command, ...words) {
  return spawnSync(command, words, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }).status === 0
}

/** The browser of the page tests: the setting CHROMIUM, one on the PATH, the test tool's own, or the system's package. */
export function findBrowser() {
  const found = process.env.CHROMIUM || onPath() || own()
  if (found) return found
  console.log('No Chromium found; getting one (or set CHROMIUM to the path of yours).')
  if (run('npx', 'playwright', 'install', 'chromium') && own()) return own()
  if (process.getuid?.() === 0 && run('apt-get', 'update') && run('apt-get', 'install', '-y', '--no-install-recommends', 'chromium', 'fonts-noto-cjk')) return onPath()
  throw new Error('The page tests need Chromium: install it, or set CHROMIUM to its path.')
}

function own() {
  const path = chromium.executablePath()
  return existsSync(path) ? path : undefined
}

/** A port that nobody uses. */
export function freePort() {
  return execFileSync(process.execPath, ['-e', 'const s=require("net").createServer().listen(0,()=>{console.log(s.address().port);s.close()})']).toString().trim()
}
