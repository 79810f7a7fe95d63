import {
  inject,
  markRaw,
  nextTick,
  onBeforeMount,
  onScopeDispose,
  ref,
  shallowReactive,
  type Component,
  type InjectionKey,
} from 'vue'
import { isForeground, onAppHide, onAppShow } from './visibility'
import { play, type Motion } from './transitions'

/** A page's entry in the route table. */
export interface RouteEntry {
  path: string
  title: string
  load: () => Promise<{ default: Component }>
  enablePullDownRefresh?: boolean
  /** Distance from the bottom, in pixels, at which `reachBottom` fires. */
  onReachBottomDistance?: number
  /** Draws the refresh indicator dark in both themes. */
  backgroundTextStyle?: 'dark'
}

export type Query = Readonly<Record<string, string | undefined>>

interface Hooks {
  show: () => void
  ready: () => void
  hide: () => void
  unload: () => void
  /** Return true if the page handled the system's back itself. */
  backPress: () => boolean | void
  /** The refresh indicator stays until the promise settles. */
  pullDownRefresh: () => unknown
  reachBottom: () => void
  scroll: (top: number) => void
}

/** Resolves once everything that has changed until now is on the screen. */
export const drawn = () => new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve)))

let lastId = 0

/** One open page. The same route can be open twice. */
export class Page {
  readonly id = ++lastId
  readonly scrollTop = ref(0)
  /** Covered pages stay alive with their state, but are not drawn. */
  readonly covered = ref(false)
  element?: HTMLElement
  scroller?: HTMLElement
  shown = false
  gone = false
  private lastFocus?: HTMLElement
  private readonly hooks: { [Name in keyof Hooks]?: Set<Hooks[Name]> } = {}

  constructor(
    readonly entry: RouteEntry,
    readonly query: Query,
    readonly component: Component,
  ) {}

  get route() {
    return this.entry.path
  }

  get isOnTop() {
    return stack.at(-1) === this
  }

  hook<Name extends keyof Hooks>(name: Name, listener: Hooks[Name]) {
    const listeners: Set<Hooks[Name]> = this.hooks[name] ?? new Set()
    this.hooks[name] = listeners.add(listener) as (typeof this.hooks)[Name]
    // Drop the listener when its component unmounts before the page. `unload` listeners stay, to clean up.
    if (name !== 'unload') onScopeDispose(() => listeners.delete(listener), true)
  }

  has(name: keyof Hooks) {
    return Boolean(this.hooks[name]?.size)
  }

  /** A listener that throws must not stop the others or the navigation. */
  call<Name extends keyof Hooks>(name: Name, ...given: Parameters<Hooks[Name]>): ReturnType<Hooks[Name]>[] {
    return [...(this.hooks[name] ?? [])].flatMap(listener => {
      try {
        return [(listener as (...given: unknown[]) => ReturnType<Hooks[Name]>)(...given)]
      } catch (error) {
        console.error(error)
        return []
      }
    })
  }

  show() {
    if (this.shown || this.gone || !isForeground()) return
    this.shown = true
    document.title = this.entry.title || defaultTitle
    // Focusing forces layout, so wait until after the first frame.
    void drawn().then(() => this.takeFocus())
    this.call('show')
  }

  hide() {
    if (!this.shown) return
    this.shown = false
    const { activeElement: focused } = document
    // Don't restore focus to a text field: it would bring up the keyboard.
    this.lastFocus =
      focused instanceof HTMLElement &&
      this.element?.contains(focused) &&
      !focused.matches('input, textarea, [contenteditable]')
        ? focused
        : undefined
    this.call('hide')
  }

  /** Moves focus to the shown page, back to where it was there, unless a dialog holds it. */
  private takeFocus() {
    const holder = document.activeElement?.closest('body, .page-frame')
    if (!this.shown || holder === this.element || (holder === document.body && document.activeElement !== holder))
      return
    const target = this.lastFocus?.isConnected ? this.lastFocus : this.scroller
    target?.focus({ preventScroll: true })
  }

  unload() {
    this.hide()
    this.gone = true
    this.call('unload')
  }

  scrollTo(top: number, smooth = true) {
    this.scroller?.scrollTo({ top, behavior: smooth ? 'smooth' : 'instant' })
  }
}

const stack = shallowReactive<Page[]>([])
/** The open pages, plus those still animating out. */
export const drawnPages = shallowReactive<Page[]>([])

export const openPages = (): readonly Page[] => stack
export const topPage = () => stack.at(-1)

const mixins: ((page: Page, motion: Motion) => void)[] = []
/** Runs for every page that opens, before the page's own code. */
export const onPageOpen = (mixin: (page: Page, motion: Motion) => void) => mixins.push(mixin)

let routes = new Map<string, RouteEntry>()
let defaultTitle = ''

export function setUpPages(table: readonly RouteEntry[], title: string) {
  routes = new Map(table.map(entry => [entry.path, entry]))
  defaultTitle = title
}

onAppShow(() => topPage()?.show())
onAppHide(() => topPage()?.hide())

/** "/pages/kami/kami" with { appid: 7 } gives "/pages/kami/kami?appid=7". */
export function toUrl(path: string, query: Record<string, string | number | undefined> = {}) {
  const fields = Object.entries(query).filter(([, value]) => value !== undefined)
  return fields.length
    ? `${path}?${fields.map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`).join('&')}`
    : path
}

/** The text before the first "?" without one leading "/". */
export const toRoutePath = (url: string) => (url.split('?', 1)[0] ?? '').replace(/^\//, '')

/** Cached because `import()` takes several tasks even for a loaded module. */
const components = new WeakMap<RouteEntry['load'], Component>()

async function componentOf({ load }: RouteEntry) {
  const component = components.get(load) ?? markRaw((await load()).default)
  components.set(load, component)
  return component
}

/** Preloads a page's code. A failure is ignored: opening the page retries and reports it. */
export async function preparePage(url: string) {
  const entry = routes.get(toRoutePath(url))
  if (entry) await componentOf(entry).catch(() => undefined)
}

let opening: { url: string; done: Promise<boolean> } | undefined

/**
 * Opens a page above the first `keep` pages and closes the others. False when a newer navigation overtook it; rejects
 * when it can't be loaded.
 */
function open(url: string, motion: Motion, keep: () => number): Promise<boolean> {
  if (opening?.url === url) return opening.done
  const entry = routes.get(toRoutePath(url))
  if (!entry) return Promise.reject(new Error(`No such page: ${toRoutePath(url)}`))
  const attempt = { url, done: load(entry) }
  opening = attempt
  return attempt.done

  async function load(entry: RouteEntry) {
    try {
      const component = await componentOf(entry)
      if (opening !== attempt) return false
      const query = Object.fromEntries(new URLSearchParams(url.split('?').slice(1).join('?')))
      void bringIn(new Page(entry, query, component), motion, keep())
      return true
    } finally {
      if (opening === attempt) opening = undefined
    }
  }
}

async function bringIn(page: Page, motion: Motion, keep: number) {
  for (const mixin of mixins) mixin(page, motion)
  const before = topPage()
  before?.hide()
  const leaving = stack.splice(keep, Infinity, page)
  for (const left of leaving.reverse()) left.unload()
  drawnPages.push(page)
  await nextTick()
  // It may have opened another page during setup.
  if (page.isOnTop) page.show()
  void nextTick(() => page.call('ready'))
  if (before) await play(motion, page.element, before.element)
  leaving.forEach(undraw)
  // Cover only the pages below this one: a newer page may still be sliding in.
  for (const below of stack.slice(0, Math.max(0, stack.indexOf(page)))) below.covered.value = true
}

function undraw(page: Page) {
  const place = drawnPages.indexOf(page)
  if (place >= 0) drawnPages.splice(place, 1)
}

export const pushPage = (url: string, motion: Motion) => open(url, motion, () => stack.length)
export const redirectPage = (url: string, motion: Motion, keep = () => stack.length - 1) =>
  open(url, motion, () => Math.max(0, keep()))
export const relaunchPage = (url: string, motion: Motion) => open(url, motion, () => 0)

/** Goes back, never closing the first page. False when there was nothing to close. */
export function popPages(delta: number, motion: Motion): boolean {
  opening = undefined
  if (stack.length < 2) return false
  const leaving = stack.splice(Math.max(1, stack.length - delta))
  const top = leaving.pop()
  const revealed = topPage()
  if (!top || !revealed) return false
  revealed.covered.value = false
  top.unload()
  for (const page of leaving.reverse()) {
    page.unload()
    undraw(page)
  }
  revealed.show()
  void play(motion, revealed.element, top.element).then(() => undraw(top))
  return true
}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** The page that contains this component. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('Only components on a page have one')
  return page
}

/** Like `usePage`, but undefined for overlays at the app's root. */
export const useOwnPage = () => inject(pageKey, undefined)

export function onLoad(load: (query: Query) => void) {
  const { query } = usePage()
  onBeforeMount(() => load(query))
}

const hook =
  <Name extends keyof Hooks>(name: Name) =>
  (listener: Hooks[Name]) =>
    usePage().hook(name, listener)

export const onShow = hook('show')
export const onReady = hook('ready')
export const onHide = hook('hide')
export const onUnload = hook('unload')
export const onBackPress = hook('backPress')
export const onPullDownRefresh = hook('pullDownRefresh')
export const onReachBottom = hook('reachBottom')
export const onPageScroll = hook('scroll')

/** Every show but the first: back from another page, or from the background. */
export function onReturn(listener: () => void) {
  let wasAway = false
  onHide(() => (wasAway = true))
  onShow(() => wasAway && listener())
}

/**
 * A timer that is skipped if the page is closed or covered by then, so a delayed "go back" can't close another page.
 */
export function useLater() {
  const page = usePage()
  return (milliseconds: number, task: () => void) => {
    const timer = setTimeout(() => page.isOnTop && task(), milliseconds)
    return () => clearTimeout(timer)
  }
}

/** Polls only while the page is visible, and never overlaps two runs. */
export function usePoll(milliseconds: number, task: () => unknown, { atOnce = false } = {}) {
  const page = usePage()
  let timer: ReturnType<typeof setInterval> | undefined
  let busy = false
  const tick = async () => {
    if (busy) return
    busy = true
    try {
      await task()
    } finally {
      busy = false
    }
  }
  const stop = () => clearInterval(timer)
  const start = () => {
    stop()
    timer = setInterval(tick, milliseconds)
    if (atOnce) void tick()
  }
  page.hook('show', start)
  page.hook('hide', stop)
  // The component may mount after its page is shown, or unmount before it.
  if (page.shown) start()
  onScopeDispose(stop)
}
