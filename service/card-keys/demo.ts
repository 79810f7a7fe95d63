/*
 * Builds the sample data that the card key store starts with: live keys, keys in the recycle bin
 * and private data templates. The state of a key is drawn before the fields that depend on it,
 * such as its first use, expiry and online mark. Deleted keys come from the same function with an
 * earlier clock, and are then altered so that they don't collide with live ones.
 */
import { keyState, type CardKeyRecord, type CardKeyType } from '../../src/api/keys/card-keys'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import type { DemoApp } from '../apps'
import { seeded } from '../world'
import type { DeletedKey } from './bin'
import type { Template } from './templates'

/**
 * Leaves out I, O, 0 and 1, which are easily confused, so 32 characters remain.
 */
const LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'
const types: { type: CardKeyType; typename: string; values: string[] }[] = [
  { type: 'code', typename: '单码卡密', values: ['1 天', '7 天', '1 月', '1 季', '1 年', '永久'] },
  { type: 'timed', typename: '卡密计时', values: ['30 天', '90 天', '365 天'] },
  { type: 'single', typename: '次数卡密', values: ['50 次', '200 次', '1000 次'] },
  { type: 'vip', typename: '会员兑换卡', values: ['1 月', '1 年'] },
]
const notes = [
  '',
  '',
  '',
  '',
  '老客户续费',
  '淘宝订单 8842',
  '微信群活动赠送',
  '代理小张 3 月批次',
  '测试用，勿发',
  '双十二活动',
  '售后补发',
]
const nicknames = ['', '', '', '阿泽', '南风', '小满', 'Kevin', '江城子', '一只猫', '秋刀鱼', '林深见鹿', '老王数码']

/** Some three thousand believable keys in every state, newest first. */
export function demoCardKeys(apps: DemoApp[], count = 3000, now = Date.now()): CardKeyRecord[] {
  // The draws below share this one sequence, so adding, removing or moving a draw changes the data
  // that follows it.
  const random = seeded(42)
  const text = (length: number, letters = LETTERS) => Array.from({ length }, () => random.pick([...letters])).join('')

  return Array.from({ length: count }, (_, place) => {
    const app = random.pick(apps)
    const { type, typename, values } = random.pick(types)
    // Place 0 was added ten minutes ago. Place 8 with a draw of 4 gives 8 * 4 / 8 = 4 hours and
    // ten minutes.
    const added = now - (place * random.between(4, 9) * 3_600_000) / 8 - 600_000
    // Repeats weigh the draw: of nine entries three are unused, four used, one expired and one
    // banned.
    const status = random.pick([
      'unused',
      'unused',
      'unused',
      'used',
      'used',
      'used',
      'used',
      'expired',
      'banned',
    ] as const)
    // A banned key may have been in use before the ban or not, so half of them count as started.
    const started = status === 'used' || status === 'expired' || (status === 'banned' && random.next() < 0.5)
    // Falls in the first 60% of the time between adding and now, so it is never earlier than the
    // adding.
    const used = added + random.next() * (now - added) * 0.6
    const online = status === 'used' && random.next() < 0.3
    // Keys of type single count uses, not time: they get km_change but no endtime.
    const timed = type !== 'single'
    return {
      id: 100_000 + count - place,
      kami: `${text(4)}-${text(4)}-${text(4)}-${text(4)}`,
      ...keyState(status),
      note: random.pick(notes),
      user_nickname: started ? random.pick(nicknames) : '',
      private:
        random.next() < 0.15
          ? JSON.stringify([`https://cdn.norv.test/${text(6).toLowerCase()}`, `线路${random.between(1, 9)}`])
          : '',
      appid: app.id,
      appname: app.name,
      typename,
      type,
      uns: random.pick([1, 1, 1, 2, 3, 5]),
      km_change: type === 'single' && started ? random.between(1, 40) : 0,
      value: random.pick(values),
      mac: online ? text(12, '0123456789ABCDEF') : '',
      user_ip: started
        ? `${random.pick([112, 120, 183, 223])}.${random.between(10, 240)}.${random.between(1, 254)}.${random.between(1, 254)}`
        : '',
      usetime: started ? writeServiceTime(used) : '',
      endtime:
        started && timed
          ? writeServiceTime(
              status === 'expired' ? now - random.next() * 20 * DAY_MS : now + random.between(2, 300) * DAY_MS,
            )
          : '',
      bind_mac: started && random.next() < 0.5 ? text(12, '0123456789ABCDEF') : '',
      pause_enabled: type === 'timed' ? 1 : 0,
      pause_status: type === 'timed' && started && random.next() < 0.2 ? 1 : 0,
      addtime: writeServiceTime(added),
    }
  })
}

/** Keys that were deleted between this morning and more than a month ago. */
export function demoDeletedKeys(apps: DemoApp[], now = Date.now()): DeletedKey[] {
  const daysAgo = [0.1, 0.8, 2.2, 5.5, 9.1, 14.3, 19.6, 23.4, 25.2, 27.7, 29.1, 30.5, 33.2]
  // The clock stands 40 days back so that adding and first use come before the earliest deletion,
  // 33.2 days ago. Ids move from 100001–100013 to 90001–90013, below the live ones. The text is
  // reversed because the same seed would otherwise repeat the first live keys.
  return demoCardKeys(apps, daysAgo.length, now - 40 * DAY_MS).map((key, place) => ({
    ...key,
    id: key.id - 10_000,
    kami: [...key.kami].reverse().join(''),
    delete_time: writeServiceTime(now - (daysAgo[place] ?? 0) * DAY_MS),
  }))
}

/**
 * The count and the JSON text both derive from texts, so they agree. Ids run from 1 to 3, created
 * 40, 27.7 and 15.4 days ago.
 */
export const demoTemplates = (): Template[] =>
  [
    { appid: 1, title: '高清线路', texts: ['https://cdn.norv.test/hd', '线路1'], agent_levels: '9,8' },
    { appid: 1, title: '备用线路', texts: ['https://backup.norv.test'], agent_levels: '' },
    {
      appid: 3,
      title: '创作者素材包',
      texts: [
        '{"pack":"creator-2026","fonts":120,"stickers":860,"transitions":45,"luts":32}',
        '提取码 8k2m',
        '每月 1 日更新',
      ],
      agent_levels: '9',
    },
  ].map(({ texts, ...given }, place) => ({
    ...given,
    id: place + 1,
    agent_support: Number(given.agent_levels !== ''),
    data_count: texts.length,
    private_data: JSON.stringify(texts),
    create_time: writeServiceTime(Date.now() - (40 - place * 12.3) * DAY_MS),
  }))
