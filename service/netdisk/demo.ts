/*
 * Builds the folders and files a demo disk starts with, as one flat list in which `parent_id`
 * gives the tree. `demoEntries` gets its key maker from the caller and adds entries through an
 * inner `add`, whose result is the new id, so a folder has to be added before what lies in it.
 * Contents are short texts, a generated log and picture, and zero-filled blobs of a plausible
 * size.
 */
import { DAY_MS } from '../../src/api/time'
import { MB } from '../../src/utils/text/bytes'
import { landscape } from '../captcha/pictures'
import { seeded } from '../world'
import type { Entry } from './store'

const CONFIG = JSON.stringify(
  {
    version: '3.2.1',
    force_update: false,
    heartbeat_seconds: 120,
    notice: '元旦期间续费年卡，加赠 30 天',
    mirrors: ['华东', '华南'],
    features: { cloud_sync: true, trial_days: 3 },
  },
  null,
  2,
)

const SCRIPT = `-- 启动时检查更新
local VERSION = 321

local function check(remote)
  if remote.version > VERSION then
    print("发现新版本：" .. remote.name)
    return true
  end
  return false
end

return { check = check }
`

const GUIDE =
  '使用说明\r\n\r\n1. 解压后运行主程序。\r\n2. 输入购买的卡密，点击“登录”。\r\n3. 更换设备前，请先在旧设备上解绑。\r\n'

/**
 * Gives 10,000 numbered lines, the first and every 97th after it a warning. The multiplication and
 * remainder vary the number in the others without a random source, so the text is the same each
 * time.
 */
const log = () =>
  Array.from(
    { length: 10_000 },
    (_, line) =>
      `[${String(line + 1).padStart(5, '0')}] ${line % 97 ? `INFO verify(${(line * 7919) % 9973}) "ok"` : 'WARN 设备码与绑定记录不一致，已拒绝本次登录请求'}`,
  ).join('\n')

/** Large files share one megabyte of memory. */
const megabyte = new Blob([new Uint8Array(MB)])
/**
 * Repeats the shared blob often enough and cuts off the excess: 28.4 takes 29 parts and keeps 28.4
 * megabytes of them.
 */
const filler = (megabytes: number) =>
  new Blob(Array.from({ length: Math.ceil(megabytes) }, () => megabyte)).slice(0, Math.round(megabytes * MB))

export function demoEntries(newKey: () => string): Entry[] {
  const random = seeded(17)
  const entries: Entry[] = []
  // Without `content` the entry is a folder; the rest of the disk's code tells folders from files
  // by that alone.
  function add(
    parent_id: number,
    filename: string,
    days: number,
    content?: string | Blob,
    downloads = 0,
    download_code = '',
  ) {
    const age = days * DAY_MS
    // `push` returns the new length, which equals the id just given, as ids count from 1 without
    // gaps. The download moments lie between the upload and now; the exponent moves them slightly
    // towards now, a draw of 0.5 giving about 0.47 of the age.
    return entries.push({
      id: entries.length + 1,
      parent_id,
      filename,
      description: '',
      download_code,
      added: Date.now() - age,
      key: newKey(),
      content: typeof content === 'string' ? new Blob([content]) : content,
      downloads: Array.from({ length: downloads }, () => Date.now() - age * random.next() ** 1.1),
    })
  }

  const packages = add(0, '安装包', 120)
  const scripts = add(0, '脚本与配置', 96)
  const pictures = add(0, '宣传素材', 64)
  // Lies inside the first folder, so deleting or sharing that one covers two levels.
  const older = add(packages, '历史版本', 118)
  add(0, 'config.json', 0.02, CONFIG, 12)
  add(0, '使用说明.txt', 0.2, GUIDE, 9)
  add(0, '批量工具箱-3.2.1.apk', 3, filler(28.4), 86)
  add(0, '会员专享素材包.zip', 6, filler(12.6), 41, '8866')
  add(0, '活动海报.svg', 9, landscape('活动海报'), 23)
  add(0, 'verify.log', 12, log())
  add(packages, '批量工具箱-3.2.1-setup.exe', 4, filler(46.2), 132)
  add(packages, '批量工具箱-3.2.0.ipa', 16, filler(31.8), 58)
  // From version 2.0.0, 115 days old and 3 megabytes, to 2.23.0, 9.2 days old and 5.875 megabytes.
  // All stay younger than their folder's 118 days.
  for (let version = 0; version < 24; version++)
    add(older, `批量工具箱-2.${version}.0.zip`, 115 - version * 4.6, filler(3 + version / 8), random.between(8, 60))
  add(scripts, 'update.lua', 2, SCRIPT, 64)
  add(scripts, 'settings.ini', 25, '[window]\r\nwidth=1280\r\nheight=720\r\n', 37)
  add(pictures, '功能演示.mp4', 19, filler(64.5), 74)
  add(pictures, '产品手册.pdf', 27, filler(8.3), 45)
  add(pictures, '提示音.mp3', 58, filler(2.1), 6)
  return entries
}
