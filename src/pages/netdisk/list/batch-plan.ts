import { isFolder, type NetdiskFolderEntry, type NetdiskItem } from '@/api/netdisk/netdisk'

/** The items that a batch must send: anything inside a selected folder goes with that folder. */
export function planBatch(snapshot: NetdiskItem[], tree: NetdiskFolderEntry[]) {
  const parents = new Map(tree.map(folder => [folder.id, folder.parent_id]))

  function isWithin(folderId: number, items: NetdiskItem[]) {
    const met = new Set<number>()
    for (let id: number | undefined = folderId; id && !met.has(id); id = parents.get(id)) met.add(id)
    return items.some(item => isFolder(item) && met.has(item.id))
  }

  return {
    snapshot,
    roots: snapshot.filter(item => !isWithin(item.parent_id, snapshot)),
    /** Where the selection can be moved to. */
    allowed: tree.filter(folder => !isWithin(folder.id, snapshot)),
    isLeft: (item: NetdiskItem, done: NetdiskItem[]) =>
      !done.some(({ id }) => id === item.id) && !isWithin(item.parent_id, done),
  }
}

export type BatchPlan = ReturnType<typeof planBatch>
