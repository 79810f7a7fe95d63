/*
 * Reports how full an account's disk is, sells more space and computes the statistics page. Time
 * series are built from text: `spansOf` gives days or months as beginnings of dates, and `counter`
 * counts the moments whose date starts with one. Nothing is stored for the statistics; they are
 * worked out from the files present at each request, so a deleted file also leaves the past
 * figures.
 */
import { writeYuan } from '../../src/api/money'
import { extensionOf, type NetdiskStorageOperations } from '../../src/api/netdisk/netdisk'
import { MEMBER_LEVELS } from '../../src/api/account/profile'
import { DAY_MS, serviceDay } from '../../src/api/time'
import { formatBytes, MB } from '../../src/utils/text/bytes'
import { ok, refuse, type Area } from '../handlers'
import { pay } from '../wallet/books'
import { diskOf, MAX_STORAGE_MB, sizeOf, type Disk, type Entry } from './store'

const UNIT_MB = 100
const UNIT_FEN = 190

/**
 * The first matching pattern decides, and the last one matches everything. It has to stay last, or
 * it would take files from the kinds after it.
 */
const KINDS = [
  { name: '安装包', color: '#4a7dff', shape: /^(apk|ipa|exe|msi|dmg)$/ },
  { name: '压缩包', color: '#8a63f8', shape: /^(zip|rar|7z|tar|gz)$/ },
  { name: '音视频', color: '#ff8a3d', shape: /^(mp3|wav|flac|mp4|mkv|mov)$/ },
  { name: '图片', color: '#f2618b', shape: /^(jpe?g|png|gif|webp|svg)$/ },
  { name: '文档', color: '#22b981', shape: /^(txt|md|log|pdf|docx?|xlsx?)$/ },
  { name: '其他', color: '#22b3d9', shape: /^/ },
]

/**
 * Each gives a number, and the larger one ranks higher.
 */
const RANKINGS: Record<string, (file: Entry) => number> = {
  downloads: file => file.downloads.length,
  size: file => sizeOf([file]),
  recent: file => file.added,
}

/**
 * In megabytes, and zero where the disk is already at or above the limit.
 */
const canBuy = (disk: Disk) => Math.max(0, MAX_STORAGE_MB - disk.total / MB)

/** The last days, or for a year its months, oldest first: each as the text that its dates begin with. */
function spansOf(period: string) {
  // Counts back from today in steps of 24 hours and is then turned round. An unreadable or zero
  // period means 30 days, and 365 is the most.
  const days = Array.from({ length: Math.min(365, Number(period) || 30) }, (_, ago) =>
    serviceDay(Date.now() - ago * DAY_MS),
  ).reverse()
  // Above 90 days each date is cut to its month, `2025-03-14` to `2025-03`, and the set keeps one
  // of each in order. A year can touch 13 months, and the oldest is counted whole even where the
  // period begins in its middle.
  return days.length > 90 ? [...new Set(days.map(day => day.slice(0, 7)))] : days
}
/**
 * Tells the two apart by length: `2025-03-14` becomes `03-14` and `2025-03` becomes `3月`.
 */
const labelOf = (span: string) => (span.length > 7 ? span.slice(5) : `${Number(span.slice(5))}月`)

/**
 * Works out the dates once and returns a function for asking about many spans. An empty span is
 * the beginning of every date and so gives the total.
 */
function counter(moments: number[]) {
  const days = moments.map(moment => serviceDay(moment))
  return (span: string) => days.filter(day => day.startsWith(span)).length
}

function fileTypes(disk: Disk) {
  const used = KINDS.map(kind => {
    const files = disk.files.filter(file => KINDS.find(({ shape }) => shape.test(extensionOf(file.filename))) === kind)
    return { name: kind.name, color: kind.color, count: files.length, size: sizeOf(files), is_free: false }
  })
  // Kinds without files are left out, but free space is listed even at zero, which is also its
  // value when more is used than the limit allows.
  return [
    ...used.filter(kind => kind.count),
    { name: '可用空间', color: '#E5E5EA', count: 0, size: Math.max(0, disk.total - disk.used), is_free: true },
  ].map(kind => ({ ...kind, size_text: formatBytes(kind.size) }))
}

export const netdiskStorage: Area<NetdiskStorageOperations> = world => ({
  // Space is given in megabytes and money in yuan. The number of purchases is rounded down: with
  // 250 MB left to buy, two units of 100 fit.
  netdisk_storage_info(_, { account }) {
    const disk = diskOf(world, account)
    return ok({
      power_name: MEMBER_LEVELS[account.power] ?? '',
      base_space: disk.baseMb,
      extra_storage: disk.extraMb,
      total_storage: disk.total / MB,
      balance: Number(writeYuan(account.rmb + account.rmb_tc)),
      can_buy: canBuy(disk),
      upgrade_tip: account.power < 5 ? '升级会员可获得更大的基础空间' : '',
      buy_unit: UNIT_MB,
      buy_price: UNIT_FEN / 100,
      max_buy_times: Math.floor(canBuy(disk) / UNIT_MB),
    })
  },

  netdisk_buy_storage({ storage_mb }, { account }) {
    const disk = diskOf(world, account)
    const mb = Number(storage_mb)
    // Written as a negation so that a text that is no number is refused too, since `NaN > 0` is
    // false. 150 fails for its remainder of 50.
    if (!(mb > 0) || mb % UNIT_MB) refuse(`购买容量须为 ${UNIT_MB}MB 的整数倍`)
    if (mb > canBuy(disk)) refuse('超出可购买的空间上限')
    // 300 MB are three units and cost 570 fen. The space is added only after this, so a payment
    // that throws adds none.
    pay(world, account, (mb / UNIT_MB) * UNIT_FEN, { bz: `购买网盘空间 ${mb}MB` })
    disk.extraMb += mb
    return ok(null, '购买成功')
  },

  netdisk_stats({ period, storage_period, rank_type }, { account }) {
    const disk = diskOf(world, account)
    const { files } = disk
    const uploads = counter(files.map(file => file.added))
    const downloads = counter(files.flatMap(file => file.downloads))
    // Sums the files added up to the end of a span. The upload date is cut to the span's length,
    // so `2025-03-14` counts as `2025-03` and is included for `2025-04`. Comparing as text works
    // because the dates begin with the year and are padded with zeros.
    const storedBy = (span: string) =>
      sizeOf(files.filter(file => serviceDay(file.added).slice(0, span.length) <= span))
    const rank = RANKINGS[rank_type] ?? refuse('排行类型不正确')
    // The two charts have periods of their own, so one may show days while the other shows months.
    const [traffic, stored] = [spansOf(period), spansOf(storage_period)]
    // Stored sizes are rounded to a tenth of a megabyte. The ranking sorts a copy, leaving the
    // disk's order alone, and keeps the first ten.
    return ok({
      summary: {
        total_files: files.length,
        today_uploads: uploads(serviceDay()),
        today_downloads: downloads(serviceDay()),
        total_downloads: downloads(''),
        storage_percent: disk.percent,
        total_storage_used: formatBytes(disk.used),
        total_storage_limit: formatBytes(disk.total),
      },
      trend: { labels: traffic.map(labelOf), uploads: traffic.map(uploads), downloads: traffic.map(downloads) },
      storage_trend: {
        labels: stored.map(labelOf),
        storage: stored.map(span => Math.round((storedBy(span) / MB) * 10) / 10),
      },
      file_types: fileTypes(disk),
      popular: files
        .toSorted((one, other) => rank(other) - rank(one))
        .slice(0, 10)
        .map(file => {
          const { id, filename, filetype, filesize_format, addtime } = disk.itemOf(file)
          return {
            id,
            filename,
            filetype,
            size: filesize_format,
            downloads: file.downloads.length,
            addtime: addtime.slice(0, 10),
          }
        }),
    })
  },
})
