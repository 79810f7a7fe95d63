import { test as base, type CDPSession, type Locator, type Page } from '@playwright/test'
import { createService, type Service } from '../../service'

export { expect } from '@playwright/test'

/** The app in a browser of phone size, on a service of its own. */
export class App {
  constructor(
    readonly page: Page,
    readonly service: Service,
  ) {}

  /** Opens a page by its address, with what the phone has stored before. */
  async open(url = '', stored: Record<string, unknown> = {}) {
    await this.page.addInitScript(
      values => {
        // Only before the first page: what the app stores later stays.
        if (sessionStorage.getItem('prepared')) return
        sessionStorage.setItem('prepared', '1')
        for (const [key, value] of Object.entries(values)) localStorage.setItem(key, JSON.stringify(value))
      },
      {
        norv_ui_prefs: { animSpeed: 'instant', pageTransition: 'none', enterAnim: 'none', soundOn: false },
        music_manual_off: '1',
        ...stored,
      },
    )
    await this.page.goto(url ? `/#${url}` : '/')
  }

  /** The same as a signed-in developer. */
  async openSignedIn(url: string, stored: Record<string, unknown> = {}) {
    const [account] = this.service.world.accounts
    if (!account) throw new Error('The demo world has no account')
    await this.open(url, {
      user_token: this.service.world.signIn(account),
      user_uid: account.uid,
      user_name: account.name,
      last_login_email: account.email,
      ...stored,
    })
  }

  /** The page on top; covered ones are out of reach, as for a finger. */
  get top() {
    return this.page.locator('.page-frame:not(.is-covered)').last()
  }

  /** The records that the page on top shows. */
  get cards() {
    return this.top.getByRole('article')
  }

  /** Taps a button of the page on top. */
  tap(name: string | RegExp) {
    return this.top.getByRole('button', { name, exact: true }).click()
  }

  /** Answers the newest dialog or sheet that has such a button. */
  choose(name: string | RegExp) {
    return this.page
      .locator('.overlay-layer:not(.overlay-leave-active)')
      .getByRole('button', { name, exact: true })
      .last()
      .click()
  }

  /** Drags the thumb of a slide confirmation to its end. */
  async slide() {
    const slider = this.page.getByRole('slider')
    await slider.press('End')
    await slider.press('Enter')
  }

  /** Whether a finger would hit it without scrolling: it is on the screen, and no bar lies over it. */
  isInReach(target: Locator) {
    return target.evaluate(element => {
      const { left, width, top, bottom } = element.getBoundingClientRect()
      return [top + 2, bottom - 2].every(y => element.contains(document.elementFromPoint(left + width / 2, y)))
    })
  }

  scrollToEnd() {
    return this.top.locator('.page-scroll').evaluate(scroller => scroller.scrollTo(0, scroller.scrollHeight))
  }

  pullDown() {
    return this.top.locator('.page-scroll').evaluate(scroller => {
      scroller.scrollTo(0, 0)
      for (const [type, clientY] of [
        ['touchstart', 200],
        ['touchmove', 420],
        ['touchend', 420],
      ] as const)
        scroller.dispatchEvent(
          new TouchEvent(type, { touches: [new Touch({ identifier: 1, target: scroller, clientX: 200, clientY })] }),
        )
    })
  }

  /** Keeps the forms of an operation from the service until the returned function is called. */
  async holdBack(act: string) {
    let release = () => {}
    const released = new Promise<void>(resolve => (release = resolve))
    await this.page.route('**/app/api/index.php', async route => {
      if (new URLSearchParams(route.request().postData() ?? '').get('act') === act) await released
      await route.fallback()
    })
    return release
  }

  /** What was sent with an operation, oldest first. */
  sent(act: string) {
    return this.service.requests.filter(request => request.act === act).map(({ fields }) => fields)
  }
}

/** Spells with an input method: the text stays open until `Input.insertText` replaces it. */
export const spell = (keyboard: CDPSession, text: string) =>
  keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })

/** Hands a browser's requests to a service; a second phone may share the first one's. */
export async function connect(page: Page, service: Service) {
  await page.route(
    url => /^\/(app\/api|user|agent|other|files)\/|\.php$/.test(url.pathname),
    async route => {
      const request = route.request()
      const response = await service.fetch(
        new Request(request.url(), {
          method: request.method(),
          headers: request.headers(),
          body: request.postDataBuffer() as Uint8Array<ArrayBuffer> | null,
        }),
      )
      if (response.type === 'error') return route.abort('connectionrefused')
      await route.fulfill({
        status: response.status,
        headers: Object.fromEntries(response.headers),
        body: Buffer.from(await response.arrayBuffer()),
      })
    },
  )
  return new App(page, service)
}

export const test = base.extend<{ app: App }>({
  app: async ({ page }, use) => use(await connect(page, createService())),
})
