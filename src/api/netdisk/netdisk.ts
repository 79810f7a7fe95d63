/*
 * Turns untrusted netdisk replies into typed records and declares the request and reply types of
 * the netdisk operations. Each record type is derived from its reader, so a field and its default
 * are written once, in the reader's shape. The operation interfaces exist only for the compiler
 * and are merged into `Operations`, from which the request functions take their types. Those
 * functions don't run the readers, so a caller has to pass `reply.data` through the matching one
 * before relying on defaults or number types.
 */
import type { Operation } from '../operations'
import { listReader, readFlag, readNumber, readOptionalNumber, readText, recordReader } from '../read'

/** A file or a folder; the root has the id 0. */
export const readNetdiskItem = recordReader({
  id: 0,
  parent_id: 0,
  is_folder: 0,
  filename: '',
  filetype: '',
  filesize: 0,
  filesize_format: '',
  addtime: '',
  description: '',
  download_code: '',
})
/**
 * The defaults decide the field types: `is_folder: 0` makes it a number, so 1, "1" and true all
 * arrive as 1.
 */
export type NetdiskItem = ReturnType<typeof readNetdiskItem>
/**
 * The strict comparison relies on `readNetdiskItem` having run; an unread "1" would count as a
 * file.
 */
export const isFolder = (item: Pick<NetdiskItem, 'is_folder'>) => item.is_folder === 1

/** A file name's extension, in lower case. */
export const extensionOf = (name: string) => /\.([^.]*)$/.exec(name)?.[1]?.toLowerCase() ?? ''

/**
 * A crumb without a readable id gets 0, which is also the id of the root.
 */
export const readCrumb = recordReader({ id: 0, name: '' })
export type Crumb = ReturnType<typeof readCrumb>

/** Space is in bytes, the total storage limit in MB; a speed of 0 means unlimited. */
export const readNetdiskConfig = recordReader({
  file_count: 0,
  used_space: 0,
  total_space: 0,
  usage_percent: 0,
  max_file_size_mb: 300,
  // `||` replaces a limit of 0 as well as a missing one, whereas the plain default of
  // `max_file_size_mb` leaves a 0 that was sent as 0.
  max_storage_limit: value => readNumber(value) || 1024,
  banned_extensions: listReader(value => readText(value) || undefined),
  upload_speed_kbps: 0,
  download_speed_kbps: 0,
})
/**
 * Empty texts are dropped from `banned_extensions`, because '' would equal what `extensionOf`
 * returns for a name without a dot.
 */
export type NetdiskConfig = ReturnType<typeof readNetdiskConfig>

/**
 * An empty path becomes "/" too, not just a missing one.
 */
export const readFolderEntry = recordReader({ id: 0, parent_id: 0, path: '/' })
export type NetdiskFolderEntry = ReturnType<typeof readFolderEntry>

/**
 * With `false` as the default, `valid` would be read by `readTruth`, which also accepts other
 * non-zero numbers, such as 2.
 */
export const readShare = recordReader({ id: 0, share_url: '', extract_code: '', valid: readFlag })
export type NetdiskShare = ReturnType<typeof readShare>

/**
 * The keys are sent as `expire_type`, so changing one changes the request; `1m` is a month, not a
 * minute.
 */
export const SHARE_LIFETIMES = { '1h': '1小时', '1d': '1天', '1w': '1周', '1m': '1个月', forever: '永久' }
export type ShareLifetime = keyof typeof SHARE_LIFETIMES
/**
 * The group is optional, so an empty code passes; "a" is too short, "Ab12" is accepted.
 */
export const isExtractCode = (code: string) => /^([a-z\d]{2,16})?$/i.test(code)

/** Storage is in MB; the balance and the price of one unit are in yuan. */
export const readStorageInfo = recordReader({
  power_name: '',
  base_space: 0,
  extra_storage: 0,
  total_storage: 0,
  balance: 0,
  can_buy: 0,
  upgrade_tip: '',
  // The result is always above zero: -5 is raised to 0 and then replaced by 100, while 50 stays
  // 50. A missing price stays undefined instead, so that it doesn't look free.
  buy_unit: value => Math.max(0, readNumber(value)) || 100,
  buy_price: readOptionalNumber,
  max_buy_times: 0,
})
export type NetdiskStorageInfo = ReturnType<typeof readStorageInfo>

export const readStatsSummary = recordReader({
  total_files: 0,
  today_uploads: 0,
  today_downloads: 0,
  total_downloads: 0,
  storage_percent: 0,
  total_storage_used: '0 B',
  total_storage_limit: '0 B',
})
const readTypeShare = recordReader({ name: '', count: 0, size: 0, size_text: '', color: '', is_free: false })
export type NetdiskTypeShare = ReturnType<typeof readTypeShare>

/** Values match their labels by index, so a missing one becomes 0. */
const readSeries = (value: unknown) => (Array.isArray(value) ? value.map(item => readNumber(item)) : [])
/**
 * Uses `map` because `listReader` drops null items, which would shift later labels against their
 * values: ["a", null, "c"] becomes ["a", "", "c"].
 */
const readLabels = (value: unknown) => (Array.isArray(value) ? value.map(item => readText(item)) : [])

/**
 * A missing block is read as an empty object, so `trend.labels` and the other nested fields exist
 * even when the reply is empty.
 */
export const readNetdiskStats = recordReader({
  summary: readStatsSummary,
  trend: recordReader({ labels: readLabels, uploads: readSeries, downloads: readSeries }),
  storage_trend: recordReader({ labels: readLabels, storage: readSeries }),
  file_types: listReader(readTypeShare),
  popular: listReader(recordReader({ id: 0, filename: '', filetype: '', size: '', downloads: 0, addtime: '' })),
})
export type NetdiskStats = ReturnType<typeof readNetdiskStats>
export interface StatsChoice {
  period: number
  storage_period: number
  rank_type: 'downloads' | 'size' | 'recent'
}

export interface UploadFields {
  parent_id: number
  description: string
  download_code: string
}

/**
 * Each key is the operation name that is sent as `act`, so renaming one changes the request.
 */
export interface NetdiskOperations {
  netdisk_config: Operation<object, NetdiskConfig>
  /** A keyword searches all folders: in everything (`type` 0), the name (1) or the file type (2). */
  netdisk_list: Operation<
    { page: number; limit: number; parent_id: number; kw: string; type?: number; method?: 1 },
    { list: NetdiskItem[]; total: number; path: Crumb[] }
  >
  netdisk_folder_list_simple: Operation<{ exclude_id?: number }, NetdiskFolderEntry[]>
  netdisk_folder_create: Operation<{ parent_id: number; name: string }>
  netdisk_folder_rename: Operation<{ id: number; name: string }>
  netdisk_move: Operation<{ id: number; parent_id: number }>
  netdisk_del: Operation<{ id: number }>
  netdisk_edit: Operation<{ id: number; filename: string; description: string; download_code: string }>
  /**
   * `type` and `content` are beside `code` in the reply, not inside `data`, which is null.
   */
  netdisk_preview: Operation<{ id: number }, null, { type: 'text' | 'url'; content?: string }>
  netdisk_edit_content: Operation<{ id: number; content: string; is_base64: 1 }>
  /** Code -2 says that the download code is wrong. */
  netdisk_download: Operation<{ id: number; download_code?: string }, { url: string }>
}

export interface NetdiskShareOperations {
  netdisk_share_list: Operation<{ folder_id: number }, NetdiskShare[]>
  netdisk_share_create: Operation<{ folder_id: number; expire_type: ShareLifetime; extract_code: string }, NetdiskShare>
  netdisk_share_close: Operation<{ id: number }>
}

/**
 * `netdisk_upload_init` comes first, as the other three need its `upload_token`. The bytes of a
 * chunk aren't among its fields: `upload` takes them as a separate Blob.
 */
export interface NetdiskUploadOperations {
  netdisk_upload_init: Operation<
    { filename: string; filesize: number } & UploadFields,
    { upload_token: string; chunk_size: number; upload_speed_kbps: number }
  >
  /** Returns the offset after this chunk. */
  netdisk_upload_chunk: Operation<{ upload_token: string; offset: number }, { offset: number }>
  netdisk_upload_finish: Operation<{ upload_token: string }>
  netdisk_upload_cancel: Operation<{ upload_token: string }>
}

export interface NetdiskStorageOperations {
  netdisk_storage_info: Operation<object, NetdiskStorageInfo>
  netdisk_buy_storage: Operation<{ storage_mb: number }>
  netdisk_stats: Operation<StatsChoice, NetdiskStats>
}
