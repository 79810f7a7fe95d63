import type { AppOperations, AppRecord } from '../../src/api/apps'
import { ok, refuse, type Area } from '../handlers'
import { store, type Account, type World } from '../world'

export interface DemoApp extends AppRecord { owner: number }

export const appStore = store(({ accounts: [developer] }): DemoApp[] =>
  [{ id: 1, name: '影音助手 Pro' }, { id: 2, name: '批量工具箱' }, { id: 3, name: '云剪辑大师' }]
    .map(app => ({ ...app, owner: developer?.uid ?? 0 })))

export const appsOf = (world: World, { uid }: Pick<Account, 'uid'>) => appStore(world).filter(app => app.owner === uid)

export const appOf = (world: World, account: Account, id: string | number) => appsOf(world, account).find(app => app.id === Number(id)) ?? refuse('应用不存在或无权访问')

export const apps: Area<AppOperations> = world => ({
  app_list(_fields, { account }) {
    const list = appsOf(world, account).map(({ id, name }) => ({ id, name }))
    return ok({ total: list.length, list })
  },
})
