/*
 * Keeps the blacklist of devices and IP ranges and answers the requests that list, add, prolong,
 * lift and delete its entries. Handlers reach records through `bansOf`, which limits them to the
 * account's own, and `own` adds the check on the application before a change. Expiry isn't stored:
 * it follows from `status` and `end_time` when asked, so a record has to keep those two consistent
 * with `ban_time`.
 */
import { isIPv4 } from 'node:net'
import type { DeviceBanOperations, DeviceBanRecord } from '../../src/api/keys/key-tools'
import { writeServiceTime } from '../../src/api/time'
import { appOf, appsOf, changeableApp } from '../apps/store'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { store, type Account } from '../world'

/** A ban goes with its application; a global one (`appid` 0) stays with its `owner`. */
type Ban = Omit<DeviceBanRecord, 'app_name' | 'is_expired'> & { appid: number; owner: number }

const HOUR_MS = 3_600_000
/**
 * Zero hours means permanent: `hours &&` then leaves `end_time` at 0 instead of computing a
 * moment. Otherwise the end is in whole seconds, so 24 hours end 86400 seconds after `from`.
 */
const term = (hours: number, from = Date.now()) => ({
  status: 1,
  ban_time: hours,
  end_time: hours && Math.floor((from + hours * HOUR_MS) / 1000),
})

/**
 * The samples get the ids 50 down to 46, while `lastId` starts at 100, so the first added ban
 * becomes 101 and can't collide with them.
 */
export const banStore = store(({ accounts: [developer] }) => ({
  lastId: 100,
  bans: [
    { appid: 1, device_code: 'A3F09C12D7E4', ip: '112.96.41.207', reason: '多次尝试破解卡密', hours: 72, ago: 5.2 },
    { appid: 0, device_code: '', ip: '183.14.29.*', reason: '批量注册，疑似脚本', hours: 0, ago: 30.7 },
    { appid: 2, device_code: '7B21E88F40CA', ip: '120.230.7.66', reason: '', hours: 24, ago: 61.4 },
    {
      appid: 3,
      device_code: 'D94C5E0B1F36',
      ip: '223.104.63.18',
      reason: '共享账号，已申诉',
      hours: 168,
      ago: 99.1,
      lifted: true,
    },
    { appid: 1, device_code: '5E6A77C2903B', ip: '', reason: '退款后继续使用', hours: 0, ago: 410.6 },
  ].map(({ hours, ago, lifted, ...given }, place): Ban => {
    // `ago` counts hours back from now, so the samples look alike whenever the store is created:
    // 72 hours begun 5.2 hours ago are in force, 24 hours begun 61.4 hours ago have run out.
    const added = Date.now() - ago * HOUR_MS
    return {
      ...given,
      ...term(hours, added),
      id: 50 - place,
      owner: developer?.uid ?? 0,
      type: given.device_code ? 0 : 2,
      status: lifted ? 0 : 1,
      addtime: writeServiceTime(added),
    }
  }),
}))

/**
 * An `end_time` of 0 is permanent and must not be read as a date in the past. A lifted ban has
 * status 0 and doesn't count as expired, so the states stay apart.
 */
const isExpired = ({ status, end_time }: Ban) => status === 1 && end_time > 0 && end_time * 1000 < Date.now()
const inForce = (ban: Ban) => ban.status === 1 && !isExpired(ban)
/**
 * Blank text passes and counts as 0 hours, which `term` and `prolong` treat as permanent. Signs,
 * fractions and longer numbers are refused.
 */
const readHours = (text = '') => (/^\d{0,6}$/.test(text.trim()) ? Number(text) : refuse('时长须为不超过六位的整数小时'))

/** Prolonging by 0 hours makes a ban permanent, and a permanent ban stays so. */
const prolong = (ban: Ban, hours: number) =>
  Object.assign(
    ban,
    hours && ban.ban_time ? { ban_time: ban.ban_time + hours, end_time: ban.end_time + hours * 3600 } : term(0),
  )

export const deviceBans: Area<DeviceBanOperations> = world => {
  const bansOf = (account: Account) =>
    banStore(world).bans.filter(({ appid, owner }) =>
      appid ? appsOf(world, account).some(app => app.id === appid) : owner === account.uid,
    )

  // A foreign ban is reported as missing, like an unknown id. `changeableApp` is called for its
  // check alone, and a global ban has no application to check.
  function own(account: Account, id: string) {
    const ban = bansOf(account).find(ban => ban.id === Number(id)) ?? refuse('封禁记录不存在')
    if (ban.appid) changeableApp(world, account, ban.appid)
    return ban
  }

  function change(account: Account, id: string, changes: Partial<Ban>, done: string) {
    Object.assign(own(account, id), changes)
    return ok(null, done)
  }

  // Compares by identity, so the list must hold the store's own objects, as `own` returns them,
  // and not copies.
  function remove(gone: Ban[]) {
    const state = banStore(world)
    state.bans = state.bans.filter(ban => !gone.includes(ban))
    return ok(null, `已删除 ${gone.length} 条记录`)
  }

  return {
    kami_device_list({ status, keyword, appid, ...paging }, { account }) {
      // A zero or empty `appid` selects everything, and a negative one is raised to 0 and so picks
      // the global bans. `status` is a place in the array: 0 for all, 1 in force, 2 lifted, 3
      // expired.
      const { list, total } = pageOf(
        bansOf(account).filter(
          ban =>
            (!Number(appid) || ban.appid === Math.max(0, Number(appid))) &&
            [true, inForce(ban), ban.status === 0, isExpired(ban)][Number(status)] &&
            [ban.device_code, ban.ip, ban.reason].some(text =>
              text.toLowerCase().includes(keyword.trim().toLowerCase()),
            ),
        ),
        paging,
      )
      return ok({
        total,
        list: list.map(ban => ({
          ...ban,
          is_expired: isExpired(ban),
          app_name: ban.appid ? appOf(world, account, ban.appid).name : '',
        })),
      })
    },
    kami_device_add({ appid, ban_type, ban_time, reason, device_code, ban_ip = '' }, { account }) {
      const target =
        ban_type === 'ip'
          ? {
              type: 2,
              device_code: '',
              ip: isIPv4(ban_ip.trim()) ? ban_ip.trim().replace(/\d+$/, '*') : refuse('IP地址格式不正确'),
            }
          : { type: 0, device_code: device_code.trim() || refuse('请输入设备码'), ip: '' }
      const scope = Number(appid) && changeableApp(world, account, appid).id
      // Duplicates count within one scope. Two IP bans both have empty device codes, so their
      // addresses decide. Lifted and expired entries count too; those can be banned again instead
      // of added.
      if (
        bansOf(account).some(
          ban =>
            ban.appid === scope && ban.device_code === target.device_code && (ban.device_code || ban.ip === target.ip),
        )
      )
        refuse('已在黑名单中，不能重复添加')
      const state = banStore(world)
      // `readHours` comes before the id is raised, so a refused duration changes neither the list
      // nor `lastId`.
      state.bans.unshift({
        ...target,
        ...term(readHours(ban_time)),
        id: ++state.lastId,
        appid: scope,
        owner: account.uid,
        reason,
        addtime: writeServiceTime(),
      })
      return ok(null, '添加成功')
    },
    kami_device_addtime({ id, add_time }, { account }) {
      const ban = own(account, id)
      if (!inForce(ban)) refuse('该设备不在封禁中')
      // Time is added to the old end, not to now: a 24-hour ban given 12 more gets `ban_time` 36
      // and an `end_time` 43200 seconds later.
      prolong(ban, readHours(add_time))
      return ok(null, '加时成功')
    },
    // Starts a new term from now, whatever was left of the old one.
    kami_device_reban: ({ id, ban_time }, { account }) => change(account, id, term(readHours(ban_time)), '封禁成功'),
    kami_device_unban: ({ id }, { account }) => change(account, id, { status: 0 }, '解封成功'),
    kami_device_edit_reason: ({ id, reason }, { account }) => change(account, id, { reason }, '修改成功'),
    kami_device_delete: ({ id }, { account }) => remove([own(account, id)]),
    kami_device_batch({ action, ids, add_time }, { account }) {
      // The ids are resolved before anything changes, so a single unknown one refuses the whole
      // batch.
      const chosen = ids.split(',').map(id => own(account, id))
      if (action === 'delete') return remove(chosen)
      // Lifted and expired bans are skipped without an error, and the count in the answer leaves
      // them out. Deletion above has no such limit.
      const banned = chosen.filter(inForce)
      for (const ban of banned) {
        if (action === 'unban') ban.status = 0
        else prolong(ban, readHours(add_time))
      }
      return ok(null, `已处理 ${banned.length} 个封禁中的设备`)
    },
  }
}
