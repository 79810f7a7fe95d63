/*
 * Mounts the page stack with four small pages and checks when they show, hide and poll. The pages
 * report into the shared list heard, while childShown puts a polling part into the pages that are
 * drawn. Time is faked, so polls come only when a test advances the timers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h, nextTick, ref } from 'vue'
import PageStack from '@/platform/page-stack.vue'
import {
  onHide,
  onLoad,
  onShow,
  openPages,
  popPages,
  pushPage,
  relaunchPage,
  setUpPages,
  usePoll,
} from '@/platform/pages'

const still = { animation: 'none', duration: 0 } as const
const heard: string[] = []
const childShown = ref(false)
const polled = vi.fn()

const Poller = defineComponent(() => {
  usePoll(1000, polled)
  return () => 'polls'
})
const pages = {
  plain: () => onShow(() => heard.push('plain')),
  parent: () => {},
  hasty: () => {
    // Opens the next page before this one has shown, so 'hasty' is heard only once that page is
    // popped.
    onLoad(() => void pushPage('/plain', still))
    onShow(() => heard.push('hasty'))
  },
  clumsy: () => {
    onShow(() => {
      throw new Error('show')
    })
    onHide(() => {
      throw new Error('hide')
    })
  },
}
setUpPages(
  Object.entries(pages).map(([path, setup]) => ({
    path,
    title: path,
    load: async () => ({
      default: defineComponent(() => (setup(), () => h('main', childShown.value ? h(Poller) : path))),
    }),
  })),
  '',
)

/**
 * Advancing by nothing still lets pending promises go on, such as the loading of a page.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)
const drawn = () => [...document.querySelectorAll<HTMLElement>('.page-frame')].map(({ dataset }) => dataset.route)

let app: ReturnType<typeof createApp>
beforeEach(async () => {
  vi.useFakeTimers()
  document.body.innerHTML = '<div id="app"></div>'
  app = createApp(PageStack)
  app.mount('#app')
  // The stack belongs to the pages module, not to the app mounted here, so each test has to bring
  // it back to one page itself.
  await relaunchPage('/parent', still)
  await settle()
  heard.length = 0
})
afterEach(() => {
  app.unmount()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a page that fails when it shows or hides holds nobody up', async () => {
  const complaints = vi.spyOn(console, 'error').mockReturnValue()
  await pushPage('/clumsy', still)
  await settle()
  await relaunchPage('/plain', still)
  await settle()
  expect([drawn(), heard]).toEqual([['plain'], ['plain']])
  // One complaint for the failed show, one for the failed hide.
  expect(complaints).toHaveBeenCalledTimes(2)
})

test('a page that opens another one at once shows when it is returned to', async () => {
  await pushPage('/hasty', still)
  await settle()
  expect([openPages().map(page => page.route), heard]).toEqual([['parent', 'hasty', 'plain'], ['plain']])
  popPages(1, still)
  expect(heard).toEqual(['plain', 'hasty'])
})

test('a part of a page polls for as long as it is there', async () => {
  const polls = async () => {
    polled.mockClear()
    await vi.advanceTimersByTimeAsync(3000)
    return polled.mock.calls.length
  }
  childShown.value = true
  await nextTick()
  expect(await polls()).toBe(3)
  await pushPage('/plain', still)
  // The poller goes away while its page is covered. Returning to that page must not start it
  // again.
  childShown.value = false
  expect(await polls()).toBe(0)
  popPages(1, still)
  expect(await polls()).toBe(0)
})
