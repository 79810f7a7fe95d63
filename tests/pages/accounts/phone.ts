import { expect, type App } from '../app'

export const stored = ({ page }: App, key: string) =>
  page.evaluate(key => JSON.parse(localStorage.getItem(key) ?? 'null'), key)
export const expectRoute = (app: App, route: string) => expect(app.top).toHaveAttribute('data-route', route)
export const expectText = ({ page }: App, text: string | RegExp) => expect(page.getByText(text).last()).toBeVisible()

/** Fills fields by their labels; one that is on its way out with its sheet is passed over. */
export async function fill({ page }: App, fields: Record<string, string>) {
  for (const [name, text] of Object.entries(fields))
    await page
      .getByLabel(name, { exact: true })
      .and(page.locator('input:not(.overlay-leave-active *, .is-covered *)'))
      .fill(text)
}
