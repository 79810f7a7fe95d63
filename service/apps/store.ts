import { refuse } from '../handlers'
import { store, type Account, type World } from '../world'
import { demoApps } from './demo'
import { BIN_MS, type DemoApp } from './records'

const state = store(({ accounts }) => {
  const apps = demoApps(accounts)
  return { apps, lastId: apps.length }
})

/** All applications, deleted ones included. Reading it completes due transfers and purges expired bin entries. */
export function appStore(world: World, now = Date.now()) {
  const { apps } = state(world)
  for (const app of apps) {
    if (!app.transfer || app.transfer.at > now) continue
    app.owner = app.transfer.to
    app.transfer = undefined
  }
  purgeApps(
    world,
    apps.filter(({ deletedAt = now }) => deletedAt + BIN_MS <= now),
  )
  return apps
}

/** Ends applications for good. Their ids are never given out again, so nothing that they leave behind finds a new owner. */
export function purgeApps(world: World, gone: readonly DemoApp[]) {
  const { apps } = state(world)
  for (const app of gone) if (apps.includes(app)) apps.splice(apps.indexOf(app), 1)
}

export const nextAppId = (world: World) => ++state(world).lastId

export const appsOf = (world: World, { uid }: Pick<Account, 'uid'>) =>
  appStore(world).filter(app => app.owner === uid && app.deletedAt === undefined)

export const binnedAppsOf = (world: World, { uid }: Pick<Account, 'uid'>) =>
  appStore(world).filter(app => app.owner === uid && app.deletedAt !== undefined)

export const appOf = (world: World, account: Pick<Account, 'uid'>, id: string | number) =>
  appsOf(world, account).find(app => app.id === Number(id)) ?? refuse('应用不存在或无权访问')

/** The same for a change, which is refused while a transfer of the application is pending. */
export function changeableApp(world: World, account: Pick<Account, 'uid'>, id: string | number) {
  const app = appOf(world, account, id)
  return app.transfer ? refuse('应用延迟转让中，暂时不可操作') : app
}

/** The same for what belongs to applications: a change to several things is refused whole. */
export function changeable<Row extends { appid: number }>(world: World, account: Pick<Account, 'uid'>, rows: Row[]) {
  for (const appid of new Set(rows.map(row => row.appid))) changeableApp(world, account, appid)
  return rows
}
