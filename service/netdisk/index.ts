/*
 * Answers the requests of the file manager: listing, searching, creating folders, renaming,
 * moving, deleting, previewing, editing and handing out download addresses. Each handler takes the
 * account's disk from `diskOf` and works on its flat list of entries, where an entry without
 * content is a folder. Renaming and moving both go through `disk.place`, and looking an entry up
 * in `disk.files` or `disk.folders` limits a request to that sort.
 */
import { isUtf8 } from 'node:buffer'
import { extensionOf, type NetdiskOperations } from '../../src/api/netdisk/netdisk'
import { MB } from '../../src/utils/text/bytes'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { addressOf } from './links'
import { BANNED_EXTENSIONS, diskOf, MAX_FILE_MB, MAX_STORAGE_MB, sizeOf, type Entry } from './store'

/**
 * One limit for both preview and saving, so a text that opens in the editor can be saved again
 * unless it has grown past it.
 */
const LARGEST_TEXT = 2 * MB

/**
 * Expects `word` in lower case and not empty. Type `2` looks at the extension, with an empty text
 * for folders so that they do not match; type `1` looks at the name, anything else at name and
 * description.
 */
function matches({ filename, description, content }: Entry, word: string, type = '0') {
  const texts =
    type === '2' ? [content ? extensionOf(filename) : ''] : type === '1' ? [filename] : [filename, description]
  return texts.some(text => text.toLowerCase().includes(word))
}

/**
 * Two folders or two files give 0 in the first part and are then ordered by date, newest first. A
 * folder against a file gives -1 and comes before it.
 */
const foldersThenNewest = (one: Entry, other: Entry) =>
  Number(!other.content) - Number(!one.content) || other.added - one.added

export const netdisk: Area<NetdiskOperations> = world => ({
  netdisk_config(_, { account }) {
    const disk = diskOf(world, account)
    return ok({
      file_count: disk.files.length,
      used_space: disk.used,
      total_space: disk.total,
      usage_percent: disk.percent,
      max_file_size_mb: MAX_FILE_MB,
      max_storage_limit: MAX_STORAGE_MB,
      banned_extensions: BANNED_EXTENSIONS,
      upload_speed_kbps: disk.uploadSpeed,
      download_speed_kbps: 0,
    })
  },

  netdisk_list({ parent_id, kw = '', type, ...paging }, { account }) {
    const disk = diskOf(world, account)
    const word = kw.trim().toLowerCase()
    // A search covers the whole disk and ignores the open folder; without a word just the direct
    // children of that folder are listed.
    const found = disk.entries.filter(entry =>
      word ? matches(entry, word, type) : entry.parent_id === Number(parent_id),
    )
    // Sorting in place is harmless here, because `filter` has made a new array and the disk keeps
    // its own order.
    const { list, total } = pageOf(found.sort(foldersThenNewest), paging)
    return ok({
      total,
      list: list.map(entry => disk.itemOf(entry)),
      path: disk.pathTo(parent_id).map(({ id, filename }) => ({ id, name: filename })),
    })
  },

  // Lists the folders with their full paths, as targets for a move.
  netdisk_folder_list_simple({ exclude_id }, { account }) {
    const disk = diskOf(world, account)
    const folders = disk.folders.flatMap(({ id, parent_id }) => {
      const path = disk.pathTo(id)
      // A folder drops out when the excluded one is anywhere on its path, which covers the
      // excluded folder itself and all below it. Leaving out 安装包 also leaves out `/安装包/历史版本`.
      return path.some(folder => folder.id === Number(exclude_id))
        ? []
        : { id, parent_id, path: path.map(folder => `/${folder.filename}`).join('') }
    })
    // The root is no entry on the disk, so it is added by hand with id 0, ahead of the sorted
    // folders.
    return ok([
      { id: 0, parent_id: 0, path: '' },
      ...folders.sort((one, other) => one.path.localeCompare(other.path, 'zh')),
    ])
  },

  netdisk_folder_create({ parent_id, name }, { account }) {
    diskOf(world, account).add(Number(parent_id), name)
    return ok(null, '创建成功')
  },

  netdisk_folder_rename({ id, name }, { account }) {
    const disk = diskOf(world, account)
    const folder = disk.entry(id, disk.folders)
    // Passes the present parent, so only the name changes; a move does the reverse and passes the
    // present name.
    disk.place(folder, folder.parent_id, name)
    return ok(null)
  },

  netdisk_move({ id, parent_id }, { account }) {
    const disk = diskOf(world, account)
    const entry = disk.entry(id)
    disk.place(entry, Number(parent_id), entry.filename)
    return ok(null, '移动成功')
  },

  netdisk_del({ id }, { account }) {
    const disk = diskOf(world, account)
    // The ids are gathered before anything is removed, since the branch is read from the entries
    // that are about to go.
    const gone = new Set(disk.branch(disk.entry(id)).map(entry => entry.id))
    disk.entries = disk.entries.filter(entry => !gone.has(entry.id))
    // Shares of deleted folders go too, because the share page looks its folder up by this id.
    disk.shares = disk.shares.filter(share => !gone.has(share.folder_id))
    return ok(null, '删除成功')
  },

  netdisk_edit({ id, filename, description, download_code }, { account }) {
    const disk = diskOf(world, account)
    const file = disk.entry(id, disk.files)
    // `place` runs first, so a name it refuses leaves the description and the code untouched.
    Object.assign(disk.place(file, file.parent_id, filename), { description, download_code: download_code.trim() })
    return ok(null, '修改成功')
  },

  async netdisk_preview({ id }, { account }) {
    const { content } = diskOf(world, account).entry(id)
    // False or undefined for a large file or a folder, which then get the `url` answer. An empty
    // file still gives a buffer, which is truthy, so it opens as empty text.
    const bytes = content && content.size <= LARGEST_TEXT && Buffer.from(await content.arrayBuffer())
    // Text in another encoding would be ruined by its first save.
    return bytes && isUtf8(bytes)
      ? ok(null, '', { type: 'text', content: bytes.toString() })
      : ok(null, '', { type: 'url' })
  },

  netdisk_edit_content({ id, content, is_base64 }, { account }) {
    const disk = diskOf(world, account)
    const file = disk.entry(id, disk.files)
    const written = new Blob([Buffer.from(content, is_base64 === '1' ? 'base64' : 'utf8')])
    if (written.size > LARGEST_TEXT) refuse('在线编辑的内容不能超过 2MB')
    // Asks only for the difference: growing from 300 KB to 500 KB needs 200 KB, and shrinking
    // gives a negative number.
    disk.needRoom(written.size - sizeOf([file]))
    // Replaces the content but not the key, so links already given out lead to the new text.
    file.content = written
    return ok(null, '保存成功')
  },

  netdisk_download({ id, download_code }, { account }) {
    const disk = diskOf(world, account)
    const file = disk.entry(id, disk.files)
    if (download_code !== undefined && download_code !== file.download_code) refuse('下载码错误', -2)
    // The download is not counted here but when the address is fetched.
    return ok({ url: addressOf(file) })
  },
})
