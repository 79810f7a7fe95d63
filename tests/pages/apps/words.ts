import { appStore } from '../../../service/apps'
import { expect, type App } from '../app'

export const LIST = '/pages/app-list/app-list'

/** What the service keeps of an application. */
export function stored(app: App, id: number) {
  const found = appStore(app.service.world).find(other => other.id === id)
  if (!found) throw new Error(`The demo has no application ${id}`)
  return found
}

export const card = (app: App, name: string) => app.top.getByRole('article', { name, exact: true })
export const tapOn = (app: App, name: string, button: string | RegExp) =>
  card(app, name).getByRole('button', { name: button, exact: true }).click()
export const sheet = (app: App, title: string) => app.page.getByRole('dialog', { name: title, exact: true })
export const expectToast = (app: App, text: string) =>
  expect(app.page.getByText(text, { exact: true }).last()).toBeVisible()

/** Picks a value for a row of a sheet. The row takes it once the choices have left the screen. */
export async function pick(app: App, row: string, value: string) {
  await app.choose(new RegExp(`^${row}`))
  await app.choose(value)
  await expect(app.page.getByRole('button', { name: `${row} ${value}` })).toBeVisible()
}
