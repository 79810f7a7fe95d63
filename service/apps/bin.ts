/*
 * Lists, restores and finally removes the applications in an account's recycle bin. The handlers
 * all start from binnedAppsOf for the signed-in account, so an id outside that bin is refused.
 * Both kinds of removal end in purge, which uses up a ticket first; restoring needs none.
 */
import type { AppBinOperations } from '../../src/api/apps/app-transfers'
import { writeServiceTime } from '../../src/api/time'
import { matchesBinSearch } from '../card-keys/bin'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { useTicket } from '../security/danger'
import type { Account } from '../world'
import { BIN_MS, type DemoApp } from './records'
import { binnedAppsOf, purgeApps } from './store'

const entryOf = ({ id, name, img, version, note, date, deletedAt = 0 }: DemoApp) => ({
  id,
  original_id: id,
  name,
  img,
  version,
  note,
  date,
  deleted_at: writeServiceTime(deletedAt),
  expire_at: writeServiceTime(deletedAt + BIN_MS),
})

export const appBin: Area<AppBinOperations> = world => {
  // Looks up the whole list before the caller changes anything: "3,99" with no 99 in the bin is
  // refused and 3 stays as it was.
  const chosen = (account: Account, ids: string) =>
    ids
      .split(',')
      .map(id => binnedAppsOf(world, account).find(app => app.id === Number(id)) ?? refuse('回收站中没有这个应用'))

  function purge(account: Account, ticket: string, gone: DemoApp[]) {
    useTicket(world, account.uid, 'app_recycle_clear', ticket)
    purgeApps(world, gone)
    return ok(null, `已永久删除 ${gone.length} 个应用`)
  }

  return {
    app_recycle_list(fields, { account }) {
      const found = binnedAppsOf(world, account)
        .filter(app => matchesBinSearch([app.id, app.name], fields))
        .map(entryOf)
      // Sorted before the page is cut, newest first. Comparing texts works as long as
      // writeServiceTime writes times that sort alphabetically.
      const { list, total } = pageOf(
        found.sort((one, other) => other.deleted_at.localeCompare(one.deleted_at)),
        fields,
      )
      return ok(list, '', { total })
    },
    app_recycle_restore({ ids }, { account }) {
      for (const app of chosen(account, ids)) app.deletedAt = undefined
      return ok(null, '恢复成功')
    },
    // The ids are looked up before purge runs, so an unknown one is refused without touching the
    // ticket.
    app_recycle_delete: ({ ids, danger_ticket }, { account }) => purge(account, danger_ticket, chosen(account, ids)),
    app_recycle_clear: ({ danger_ticket }, { account }) => purge(account, danger_ticket, binnedAppsOf(world, account)),
  }
}
