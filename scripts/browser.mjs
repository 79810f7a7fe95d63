import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync, readdirSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'

// The headless shell does the same work as a whole browser in half the processor time.
const SHELLS = ['chromium-headless-shell', 'chrome-headless-shell', 'headless_shell']
const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

const among = (folders, names) => folders.flatMap(folder => names.map(name => join(folder, name))).find(existsSync)
const onPath = names => among((process.env.PATH ?? '').split(delimiter), names)

function run(command, ...words) {
  return (
    spawnSync(command, words, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
      .status === 0
  )
}

/** The browser of the page tests: the setting CHROMIUM, a headless shell, or a whole browser. Without any, one is installed. */
export function findBrowser() {
  const found = process.env.CHROMIUM || installed()
  if (found) return found
  console.log('No Chromium found; getting one (or set CHROMIUM to the path of yours).')
  if (run('npx', 'playwright', 'install', 'chromium') && installed()) return installed()
  if (process.getuid?.() === 0 && run('apt-get', 'update')) {
    // Older systems have no package for the shell.
    for (const name of ['chromium-headless-shell', 'chromium']) {
      if (run('apt-get', 'install', '-y', '--no-install-recommends', name, 'fonts-noto-cjk') && installed())
        return installed()
    }
  }
  throw new Error('The page tests need Chromium: install it, or set CHROMIUM to its path.')
}

const installed = () => onPath(SHELLS) || ownShell() || onPath(BROWSERS) || [chromium.executablePath()].find(existsSync)

/** The test tool keeps its shell beside its whole browser, and only tells where that one is. */
function ownShell() {
  const [, cache, revision] = /^(.*)chromium-(\d+)/.exec(chromium.executablePath()) ?? []
  const folder = `${cache}chromium_headless_shell-${revision}`
  return existsSync(folder)
    ? among(
        readdirSync(folder).map(name => join(folder, name)),
        SHELLS.flatMap(name => [name, `${name}.exe`]),
      )
    : undefined
}

/** A port that nobody uses. */
export function freePort() {
  return execFileSync(process.execPath, [
    '-e',
    'const s=require("net").createServer().listen(0,()=>{console.log(s.address().port);s.close()})',
  ])
    .toString()
    .trim()
}
