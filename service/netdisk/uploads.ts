/*
 * Takes in a file piece by piece and puts it on the account's disk once it is complete. Init
 * checks name, size and room and hands out a token; chunks then arrive in order under that token;
 * finish joins them into one blob and adds the entry, while cancel drops them. Until finish,
 * nothing shows on the disk or counts as used space.
 */
import type { NetdiskUploadOperations } from '../../src/api/netdisk/netdisk'
import { MB } from '../../src/utils/text/bytes'
import { ok, refuse, type Area } from '../handlers'
import { store, type Account } from '../world'
import { checkName, diskOf, MAX_FILE_MB, newKey, type Disk } from './store'

const CHUNK_SIZE = MB

interface Upload {
  account: Account
  filename: string
  size: number
  parent: number
  description: string
  download_code: string
  slices: Blob[]
  offset: number
}

export const openUploads = store(() => new Map<string, Upload>())

/** "a.zip" beside another becomes "a (2).zip". */
function freeName(disk: Disk, parent: number, name: string) {
  let free = name
  // Each try starts from the original name, so a third a.zip becomes "a (3).zip", not "a (2)
  // (3).zip". Only the last extension is split off: a.tar.gz gives "a.tar (2).gz", and README
  // gives "README (2)".
  for (let number = 2; disk.isTaken(parent, free); number++) free = name.replace(/(\.[^.]*)?$/, ` (${number})$1`)
  return free
}

export const netdiskUploads: Area<NetdiskUploadOperations> = world => {
  function uploadOf(account: Account, token: string) {
    const upload = openUploads(world).get(token)
    // Another account's token gets the same refusal as an unknown one.
    return upload?.account === account ? upload : refuse('上传任务不存在或已过期')
  }

  return {
    netdisk_upload_init({ filename, filesize, parent_id, description, download_code }, { account }) {
      const disk = diskOf(world, account)
      const size = Number(filesize)
      checkName(filename, true)
      if (!Number.isInteger(size) || size < 0 || size > MAX_FILE_MB * MB) refuse('文件超过单文件大小限制')
      disk.needRoom(size)
      // Refuses a folder that doesn't exist and turns the id into a number; the root has no path
      // and becomes 0.
      const parent = disk.pathTo(parent_id).at(-1)?.id ?? 0
      const upload_token = newKey()
      openUploads(world).set(upload_token, {
        account,
        filename,
        size,
        parent,
        description,
        download_code: download_code.trim(),
        slices: [],
        offset: 0,
      })
      return ok({ upload_token, chunk_size: CHUNK_SIZE, upload_speed_kbps: disk.uploadSpeed })
    },

    netdisk_upload_chunk({ upload_token, offset }, { account, file }) {
      const upload = uploadOf(account, upload_token)
      // Chunks must join without gap or overlap. After a first full chunk only offset CHUNK_SIZE
      // is accepted, so sending the same chunk twice is refused, and so is anything beyond the
      // announced size.
      if (
        !file ||
        file.size > CHUNK_SIZE ||
        Number(offset) !== upload.offset ||
        upload.offset + file.size > upload.size
      )
        refuse('分片不正确')
      upload.slices.push(file)
      upload.offset += file.size
      return ok({ offset: upload.offset })
    },

    netdisk_upload_finish({ upload_token }, { account }) {
      const disk = diskOf(world, account)
      const { filename, size, parent, description, download_code, slices, offset } = uploadOf(account, upload_token)
      if (offset !== size) refuse('文件尚未上传完整')
      // Other uploads may have filled the disk since init, so the room is checked again.
      disk.needRoom(size)
      disk.add(parent, freeName(disk, parent, filename), { description, download_code, content: new Blob(slices) })
      // Comes after add, so that a refusal there, for instance because the folder is gone, keeps
      // the upload open.
      openUploads(world).delete(upload_token)
      return ok(null, '上传成功')
    },

    netdisk_upload_cancel({ upload_token }, { account }) {
      uploadOf(account, upload_token)
      openUploads(world).delete(upload_token)
      return ok(null)
    },
  }
}
