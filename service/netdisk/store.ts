/*
 * Holds each account's files and folders in memory and enforces the rules for names, nesting and
 * storage space. Files and folders sit in one flat list, tied together by parent_id, where 0 is
 * the root. A new entry goes through place, which makes its checks before it writes, so a refusal
 * leaves the list as it was. Sizes are summed from the blobs at each question instead of being
 * stored, so there is no counter to keep in step. diskOf creates a disk on first use and hands out
 * the same one afterwards.
 */
import { extensionOf, type NetdiskItem } from '../../src/api/netdisk/netdisk'
import { writeServiceTime } from '../../src/api/time'
import { formatBytes, MB } from '../../src/utils/text/bytes'
import { refuse } from '../handlers'
import { store, type Account, type World } from '../world'
import { demoEntries } from './demo'

/** A file, or without content a folder. */
export interface Entry {
  id: number
  parent_id: number
  filename: string
  description: string
  download_code: string
  added: number
  /** The unguessable part of its address. */
  key: string
  /** When it was downloaded, each time. */
  downloads: number[]
  content?: Blob
}

export interface Share {
  id: number
  folder_id: number
  key: string
  extract_code: string
  ends: number
}

export const MAX_FILE_MB = 300
export const MAX_STORAGE_MB = 4096
export const BANNED_EXTENSIONS = ['jsp', 'asp', 'aspx', 'phtml']
const BASE_MB = [100, 200, 300, 500, 1024, 2048]

export const newKey = () => crypto.randomUUID().replaceAll('-', '')

/** One developer's netdisk. */
export class Disk {
  entries: Entry[]
  shares: Share[] = []
  extraMb = 0
  /** KB/s; 0 is no limit. */
  uploadSpeed = 8192
  lastId = 1000

  constructor(readonly account: Account) {
    this.entries = account.user === 'demo' ? demoEntries(newKey) : []
  }

  get files() {
    // An empty file still counts as a file, because a Blob of size 0 is truthy.
    return this.entries.filter(entry => entry.content)
  }
  get folders() {
    return this.entries.filter(entry => !entry.content)
  }
  get baseMb() {
    // The account's power is the index: 0 gives 100 MB, 4 gives 1024. A power outside the table
    // falls back to 100.
    return BASE_MB[this.account.power] ?? 100
  }
  get total() {
    return (this.baseMb + this.extraMb) * MB
  }
  get used() {
    return sizeOf(this.entries)
  }
  get percent() {
    // Keeps one decimal: with a third of the space used, 333.3 rounds to 333 and gives 33.3.
    return Math.round((this.used / this.total) * 1000) / 10
  }

  entry(id: string | number, among = this.entries) {
    // Ids may come as text, so they are compared as numbers. With only folders in `among`, the id
    // of a file is refused like a missing one.
    return among.find(entry => entry.id === Number(id)) ?? refuse('文件或目录不存在')
  }

  /** The folders from the top down to this one; none for the root. */
  pathTo(id: string | number): Entry[] {
    // Ends the recursion at the root. An id that isn't a number also counts as the root, since NaN
    // is falsy.
    if (!Number(id)) return []
    const folder = this.entry(id, this.folders)
    return [...this.pathTo(folder.parent_id), folder]
  }

  /** An entry with everything below it. */
  branch(top: Entry): Entry[] {
    return [
      top,
      ...(top.content
        ? []
        : this.entries.filter(entry => entry.parent_id === top.id).flatMap(entry => this.branch(entry))),
    ]
  }

  isTaken(parent: number, name: string, self?: Entry) {
    return this.entries.some(other => other !== self && other.parent_id === parent && other.filename === name)
  }

  /** Gives an entry its folder and its name, if it may have them. */
  place(entry: Entry, parent: number, name: string) {
    checkName(name, Boolean(entry.content))
    // pathTo also refuses a parent that is missing or a file. Without this test a folder could
    // land below itself, and pathTo and branch would recurse without end.
    if (this.pathTo(parent).includes(entry)) refuse('不能移动到自身或其子目录')
    // The entry is left out of the comparison, so it may keep its own name in its own folder.
    if (this.isTaken(parent, name, entry)) refuse('该目录下已有同名文件或文件夹')
    return Object.assign(entry, { parent_id: parent, filename: name })
  }

  add(parent: number, name: string, given: Partial<Entry> = {}) {
    const entry = {
      id: ++this.lastId,
      parent_id: 0,
      filename: '',
      description: '',
      download_code: '',
      added: Date.now(),
      key: newKey(),
      downloads: [],
      ...given,
    }
    // place runs before push, so a refused entry never joins the list; only its id is used up.
    this.entries.push(this.place(entry, parent, name))
    return entry
  }

  needRoom(bytes: number) {
    // Filling the space to the last byte is allowed.
    if (this.used + bytes > this.total) refuse('存储空间不足，请先购买空间')
  }

  itemOf(entry: Entry): NetdiskItem {
    const { id, parent_id, filename, description, download_code, content, added } = entry
    const filesize = sizeOf(this.branch(entry))
    return {
      id,
      parent_id,
      filename,
      description,
      download_code,
      filesize,
      filesize_format: formatBytes(filesize),
      is_folder: content ? 0 : 1,
      filetype: content ? extensionOf(filename) : '',
      addtime: writeServiceTime(added),
    }
  }
}

export const sizeOf = (entries: Entry[]) => entries.reduce((sum, { content }) => sum + (content?.size ?? 0), 0)

export function checkName(name: string, isFile: boolean) {
  if (!name.trim() || name.length > 255 || /[\\/\p{Cc}]/u.test(name)) refuse('名称不能为空、过长或包含斜杠')
  if (isFile && BANNED_EXTENSIONS.includes(extensionOf(name))) refuse('禁止使用此类型后缀')
}

export const disks = store(() => new Map<Account, Disk>())

export function diskOf(world: World, account: Account) {
  const disk = disks(world).get(account) ?? new Disk(account)
  disks(world).set(account, disk)
  return disk
}
