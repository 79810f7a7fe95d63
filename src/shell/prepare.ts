import { isNative } from '@/platform/device'
import { onPageOpen, preparePage, topPage, type Page } from '@/platform/pages'
import { pause } from '@/platform/pause'
import { prepareSound } from '@/platform/sound'
import { loadUiPrefs } from '@/utils/look/ui-prefs'
import { ROUTES } from './routes'

const rest = () =>
  new Promise(resolve => ('requestIdleCallback' in window ? requestIdleCallback(resolve) : setTimeout(resolve, 200)))

/** Preloads what the next taps will need, step by step while the app is idle. */
export async function prepareWhileResting() {
  let introPlayed = false
  onPageOpen(page => page.hook('show', () => introPlayed && void prepareLeads(page)))
  // Going back to the first page shows it again.
  topPage()?.hook('show', () => introPlayed && void prepareLeads(topPage()))

  await pause(1000)
  await rest()
  if (loadUiPrefs().soundOn) prepareSound()

  await pause(1500)
  introPlayed = true
  await prepareLeads(topPage())
  // On a phone the code is local, so preload every page.
  if (isNative) await preparePages(ROUTES.map(({ path }) => path))
}

/** While a page is shown, preloads the pages that it links to. */
async function prepareLeads(page?: Page) {
  if (!page) return
  await rest()
  // Without the list, each page is fetched when it is opened.
  const leads =
    (await import('virtual:page-leads').then(
      ({ default: all }) => all[page.route],
      () => undefined,
    )) ?? []
  const paths = ROUTES.map(({ path }) => path)
  await preparePages(
    leads.flatMap(lead => (lead.endsWith('/') ? paths.filter(path => path.startsWith(lead)) : lead)),
    () => page.shown,
  )
}

async function preparePages(paths: string[], isWanted = () => true) {
  for (const path of paths) {
    await rest()
    if (!isWanted()) return
    await preparePage(path)
  }
}
