import {
  openPages,
  popPages,
  pushPage,
  redirectPage,
  relaunchPage,
  topPage,
  toRoutePath,
  toUrl,
} from '@/platform/pages'
import { scrollerAround, takeTouch } from '@/platform/touch-owner'
import type { Motion, TransitionName } from '@/platform/transitions'
import { showToast } from '@/platform/dialogs'
import { getDisplayMode } from '@/utils/look/display-mode'
import { loadUiPrefs, type UiPrefs } from '@/utils/look/ui-prefs'

/** The tab pages are ordinary routes; their order is the order of the tabs. */
export const TAB_PAGES = [
  'pages/index/index',
  'pages/discover/discover',
  'pages/ai-assistant/ai-assistant',
  'pages/more/more',
  'pages/mine/mine',
]
/** The tabs that the simple display mode keeps. */
export const SIMPLE_TABS = [0, 2, 4]

const PAGE_TRANSITION_ANIMS: Record<
  UiPrefs['pageTransition'],
  readonly [opening: TransitionName, closing: TransitionName]
> = {
  slide: ['slide-in-right', 'slide-out-right'],
  left: ['slide-in-left', 'slide-out-left'],
  stack: ['pop-in', 'pop-out'],
  fade: ['fade-in', 'fade-out'],
  zoom: ['zoom-fade-out', 'zoom-fade-in'],
  rise: ['slide-in-bottom', 'slide-out-bottom'],
  drop: ['slide-in-top', 'slide-out-top'],
  pop: ['zoom-out', 'zoom-in'],
  flip: ['pop-in', 'pop-out'],
  none: ['none', 'none'],
}

export function navAnimDuration({ animSpeed }: Pick<UiPrefs, 'animSpeed'> = loadUiPrefs()) {
  return { instant: 80, slow: 1100, snappy: 280, normal: 380 }[animSpeed] ?? 380
}

function pageMotion(direction: 0 | 1): Motion {
  const prefs = loadUiPrefs()
  return {
    animation: (PAGE_TRANSITION_ANIMS[prefs.pageTransition] ?? PAGE_TRANSITION_ANIMS.rise)[direction],
    duration: navAnimDuration(prefs),
  }
}

/** Shows a toast when a page's code fails to load, so that the tap doesn't just do nothing. */
async function move(opening: Promise<boolean>, failed = '页面打开失败，请检查网络后重试') {
  try {
    return await opening
  } catch (error) {
    console.error(error)
    showToast({ title: failed })
    return false
  }
}

type QueryFields = Parameters<typeof toUrl>[1]

/** Opens a page above this one, or switches to it if it is a tab. `failed` is the toast when it can't be opened. */
export async function push(url: string, query?: QueryFields, failed?: string) {
  return isTabPage(url) ? switchTabPage(url) : move(pushPage(toUrl(url, query), pageMotion(0)), failed)
}

/** Replaces the current page. */
export async function redirect(url: string, query?: QueryFields) {
  return isTabPage(url) ? switchTabPage(url) : move(redirectPage(toUrl(url, query), pageMotion(0)))
}

/** Closes every page and opens this one. */
export async function relaunch(url: string, query?: QueryFields) {
  return move(relaunchPage(toUrl(url, query), pageMotion(0)))
}

export function back(delta = 1) {
  return popPages(delta, pageMotion(1))
}

/** Goes back, or to this page when there is nothing to go back to. */
export function backOr(url: string) {
  if (!back()) void redirect(url)
}

export const backOrHome = () => backOr('/pages/index/index')

export const isTabPage = (url: string) => TAB_PAGES.includes(toRoutePath(url))

/** -1 while the page on top is no tab page. */
export const currentTabIndex = () => TAB_PAGES.indexOf(topPage()?.route ?? '')

const TAB_SWITCH_ANIMS: Record<UiPrefs['tabSwitch'], readonly [forward: TransitionName, backward: TransitionName]> = {
  none: ['none', 'none'],
  fade: ['fade-in', 'fade-in'],
  cover: ['zoom-fade-out', 'zoom-fade-in'],
  rise: ['slide-in-bottom', 'slide-in-top'],
  slide: ['slide-in-right', 'slide-in-left'],
}

function tabMotion(forward: boolean, betweenTabs: boolean): Motion {
  const { tabSwitch, animSpeed } = loadUiPrefs()
  return {
    betweenTabs,
    animation: (TAB_SWITCH_ANIMS[tabSwitch] ?? TAB_SWITCH_ANIMS.slide)[forward ? 0 : 1],
    duration: tabSwitch === 'none' ? 0 : ({ slow: 720, snappy: 260, instant: 180, normal: 360 }[animSpeed] ?? 360),
  }
}

/** Switches to a tab, closing the current tab and every page above it. */
export async function switchTabPage(url: string): Promise<boolean> {
  const route = toRoutePath(url)
  const target = TAB_PAGES.indexOf(route)
  const current = currentTabIndex()
  if (target < 0 || target === current) return false
  const motion = tabMotion(current < 0 || target > current, current >= 0)
  return move(
    redirectPage(`/${route}`, motion, () => {
      const openTab = openPages().findIndex(page => isTabPage(page.route))
      return openTab < 0 ? openPages().length - 1 : openTab
    }),
  )
}

/** Switches between the reseller console's tabs, which have no page below them. */
export const relaunchTab = (url: string, forward: boolean) => move(relaunchPage(url, tabMotion(forward, true)))

/** Moves to the neighbouring tab; the list does not wrap. */
export function swipeTab(step: 1 | -1) {
  const tabs = getDisplayMode() === 'simple' ? SIMPLE_TABS.map(index => TAB_PAGES[index]) : TAB_PAGES
  const place = tabs.indexOf(topPage()?.route)
  const next = place < 0 ? undefined : tabs[place + step]
  if (next) void switchTabPage(next)
}

/** 1 for a swipe to the left (next tab), -1 to the right, 0 for no swipe. */
export function swipeStep(dx: number, dy: number): 1 | -1 | 0 {
  if (Math.abs(dx) < 72 || Math.abs(dx) < 1.25 * Math.abs(dy)) return 0
  return dx < 0 ? 1 : -1
}

const MOVED_BY_FINGER =
  'input, textarea, select, [contenteditable], [role=slider], [role=dialog], [data-no-swipe], [class*=banner], [class*=swiper], .custom-tab-bar'

/** True for elements that handle horizontal drags themselves. */
function keepsSwipe(target: EventTarget | null) {
  return (
    !(target instanceof Element) ||
    target.closest(MOVED_BY_FINGER) !== null ||
    scrollerAround(target, 'x') !== undefined
  )
}

const EDGE_PX = 42

/** A touch at the left edge of a page that has a drawer there. */
export function isAtDrawerEdge({ target, clientX }: Touch) {
  const page = target instanceof Element ? target.closest('[data-edge-drawer]') : null
  return page !== null && clientX - page.getBoundingClientRect().left < EDGE_PX
}

/** A horizontal swipe on a tab page leads to the neighbouring tab. */
export function bindDocumentTabSwipe() {
  // Coordinates only: iOS moves the Touch itself along.
  let start: { x: number; y: number } | undefined
  const options = { capture: true, passive: true }
  document.addEventListener(
    'touchstart',
    ({ touches: [touch, another], target }) => {
      const follows = touch && !another && currentTabIndex() >= 0 && !keepsSwipe(target) && !isAtDrawerEdge(touch)
      start = follows ? { x: touch.clientX, y: touch.clientY } : undefined
    },
    options,
  )
  // The window hears it last: a swipe that leads back, or belongs to something on the page, changes no tab.
  window.addEventListener(
    'touchend',
    ({ changedTouches: [end] }) => {
      const step = start && end ? swipeStep(end.clientX - start.x, end.clientY - start.y) : 0
      start = undefined
      if (step && takeTouch()) swipeTab(step)
    },
    { passive: true },
  )
  document.addEventListener('touchcancel', () => (start = undefined), options)
}
