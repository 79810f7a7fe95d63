/*
 * Builds the sample applications of the first account; the second serves only as the receiver of a
 * transfer. An entry states what differs from the defaults of newApp. Times are counted from one
 * `now`, so ages and remaining times fit whenever the demo starts. Keys and parts of days are
 * drawn from one seeded generator in the order the code runs, so an added draw shifts those after
 * it.
 */
import { readAgentPrices, readKmsetConfig } from '../../src/api/apps/app-settings'
import { readSafeConfig, type SafeConfig } from '../../src/api/apps/ciphers'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import { seeded, type Account } from '../world'
import { newApp, type DemoApp } from './records'

/** Applications in every state: three in business, one stopped, one on its way to somebody else, a new one, and three in the bin. */
export function demoApps([developer, other]: Account[], now = Date.now()): DemoApp[] {
  // With fewer than two accounts there is nobody to own or receive anything, so the list stays
  // empty.
  if (!developer || !other) return []
  const random = seeded(7)
  // The alphabet leaves out look-alikes such as I, O, l, 0 and 1. Its characters take one byte
  // each, so key(32) is also 32 bytes long, which the AES sample demands.
  const key = (length: number) =>
    Array.from({ length }, () => random.pick([...'ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnpqrstuvwxyz23456789'])).join('')
  // Goes back the given days plus a drawn part: if next() gives 0.5, added(2) lies 2.5 days before
  // `now`.
  const added = (days: number) => writeServiceTime(now - (days + random.next()) * DAY_MS)
  // `given` comes last and can override the three settings before it. With `mi_state` at 'y',
  // entries of type 1 and 6 can be used for the code samples.
  const secured = (given: Partial<SafeConfig>) => ({
    ...readSafeConfig({ mi_state: 'y', mi_sign: 'y', mi_time: 60, ...given }),
    heartbeat_timeout: '120',
  })
  // Each priced entry spreads this into an object of its own. Saving prices changes that object in
  // place, so a shared one would change the prices of several applications at once.
  const prices = readAgentPrices({
    sqprice: '0.50',
    sqprice2: '0.30',
    sqprice3: '0.10',
    hourprice: '0.20',
    dayprice: '1.00',
    weekprice: '5.00',
    monthprice: '15.00',
    seasonprice: '38.00',
    yearprice: '98.00',
    longuseprice: '198.00',
  })

  // The order matters, since ids follow from it: the first RC4 key ends in 1, its application's
  // id, as the key's hint describes. The binned entries are 0.2, 3.4 and 6.3 days in the bin, all
  // under the 7 days of BIN_MS, and the transfer falls due 18 hours after `now`.
  const apps: (Pick<DemoApp, 'name'> & Partial<DemoApp>)[] = [
    {
      name: '影音助手 Pro',
      img: 'files/apps/player.svg',
      version: '3.2.1',
      note: '主力产品，每周五发版',
      date: added(412),
      calls: 1_284_306,
      appgg: '3.2 版已支持 4K 线路，欢迎体验。',
      version_info: '新增 4K 线路<br>修复字幕不同步',
      template: '2',
      qq: '10001',
      groupchat: '影音助手交流群 620188',
      Trial_mode: 'time',
      trial_kami: '30',
      ff_svip: 'svip',
      api_config: JSON.stringify({ original_names: ['kmlogon', 'notice'], new_names: ['enter', 'board'] }),
      safe: secured({ mi_type: 1, rc4_key: `${key(16)}1` }),
      kmset: readKmsetConfig({
        logon_check_in: 'y',
        logo_time: 120,
        mac_time: 30,
        km_change_num: 2,
        daily_unbind_limit: 3,
      }),
      update: {
        app_update_must: 'y',
        app_update_url: 'https://download.norv.test/player-3.2.1.apk',
        lanzou_pass: '8x2k',
        app_update_show: '新增 4K 线路，启动更快。',
        use_custom_total: 'n',
        custom_total: '',
      },
      prices: { ...prices },
    },
    {
      name: '批量工具箱',
      img: '/files/apps/tools.svg',
      version: '1.8',
      date: added(236),
      calls: 356_920,
      ff_svip: 'vip',
      Trial_mode: 'kami',
      trial_kami: 'TRY-2026',
      safe: secured({ mi_type: 6, aes_key: key(32), aes_iv: key(16) }),
      kmset: readKmsetConfig({ logon_check_in: 'y', ipauth: 'y' }),
      prices: { ...prices },
    },
    {
      name: '云剪辑大师',
      img: 'files/apps/cutter.svg',
      version: '2.0.4',
      note: '代理渠道为主',
      date: added(97),
      calls: 88_145,
      ff_svip: '创作者',
      prices: { ...prices },
    },
    {
      name: '答题小帮手',
      img: 'files/apps/quiz.svg',
      version: '0.9',
      note: '题库更新中，暂停服务',
      date: added(64),
      calls: 9034,
      active: false,
      kmset: readKmsetConfig({ switch: 'n' }),
    },
    {
      name: '桌面便签',
      img: 'files/apps/notes.svg',
      version: '1.4',
      date: added(41),
      calls: 20_771,
      transfer: { to: other.uid, receiver: other.user, at: now + 0.75 * DAY_MS },
    },
    { name: '新项目', date: added(2) },
    {
      name: '旧版影音助手',
      img: 'files/apps/player.svg',
      version: '2.7',
      note: '已由 Pro 版取代',
      date: added(690),
      deletedAt: now - 0.2 * DAY_MS,
    },
    { name: '签到脚本', img: 'files/apps/quiz.svg', version: '1.1', date: added(150), deletedAt: now - 3.4 * DAY_MS },
    { name: '测试应用', date: added(20), deletedAt: now - 6.3 * DAY_MS },
  ]
  // Ids run from 1 in list order. The appkeys are drawn here, after all draws inside the entries.
  return apps.map((app, place) => newApp({ id: place + 1, owner: developer.uid, appkey: key(32), ...app }))
}
