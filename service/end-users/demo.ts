/*
 * Builds 2,600 invented end users from one seeded random sequence, with times laid out around now.
 * The properties draw from that sequence in the order they are written, so adding, removing or
 * moving a draw changes the values that come after it, for later users too.
 */
import { DAY_MS } from '../../src/api/time'
import { seeded } from '../world'
import type { EndUser } from './store'

const COUNT = 2600
const MOODS = ['晚风', '星河', '半糖', '山海', '橘子味', '追光', '慢热', '深夜', '初夏', '云端', '薄荷', '北岛']
const BEINGS = ['旅人', '少年', '小鹿', '汽水', '剪辑师', '放映员', '阿杰', '猫', '收藏家', '同学', '船长']
const LOGINS = ['chen', 'lin', 'wang', 'zhou', 'momo', 'kiki', 'leo', 'xiaoyu', 'tang', 'nana', 'haoran', 'yuki']

/** People in every state, newest first: most use the first application. */
export function demoUsers(now = Date.now()): EndUser[] {
  const { next, between, pick } = seeded(31)
  // Gives Unix seconds on a whole minute: the draw is made in minutes, 1440 to a day, and negative
  // days lie in the past.
  const inDays = (from: number, to: number) => Math.floor(now / 60_000 + between(from * 1440, to * 1440)) * 60
  return Array.from({ length: COUNT }, (_, place) => {
    // Runs from 22,600 down to 20,001, so the first user has the highest uid, which the store
    // takes as the last one given out.
    const uid = 20_000 + COUNT - place
    const banned = place % 17 === 4
    // Registration goes back one day for each 42 places, so the last user registered about 62 days
    // before now.
    return {
      uid,
      appid: pick([1, 1, 1, 1, 1, 2, 2, 2, 3, 3, 4]),
      name: place % 13 === 6 ? '' : pick(MOODS) + pick(BEINGS),
      user: `${pick(LOGINS)}${COUNT - place + 100}`,
      pwd: String(between(100_000, 999_999)),
      qq: next() < 0.7 ? String(between(10_000_000, 3_999_999_999)) : '',
      pic: place % 13 === 6 ? '' : `/files/faces/${place % 60}.svg`,
      fen: next() < 0.8 ? between(1, 2400) : 0,
      rmb: next() < 0.6 ? between(1, 400) * 50 : 0,
      status: banned ? 'n' : 'y',
      online: next() < 0.3,
      vip: next() < 0.65 ? inDays(-60, 365) : 0,
      ban: next() < 0.4 ? inDays(-30, 720) : 0,
      fen_check: next() < 0.3 ? 'y' : 'n',
      vip_check: next() < 0.6 ? 'y' : 'n',
      ban_notice: banned ? '多台设备共用账号，如有疑问请联系客服' : '',
      registeredAt: now - ((place + next()) * DAY_MS) / 42,
    }
  })
}
