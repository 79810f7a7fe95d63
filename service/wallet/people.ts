/*
 * Provides the other developers that the demo history deals with, and finds anyone with balances
 * by uid. The neighbours are built once per world, so a uid gives the same object each time, as
 * comparisons with `===` elsewhere require.
 */
import { developer } from '../accounts/demo'
import { refuse } from '../handlers'
import { store, type World } from '../world'

const NEIGHBOURS = [
  [20418, 'xinghe', '星河软件', 5, '做小而美的桌面工具'],
  [18865, 'azhe_tools', '阿泽的工具箱', 3, '每周更新，从不跳票'],
  [23107, 'qingning', '青柠工作室', 4, '三个人的小团队'],
  [15592, 'laozhou', '老周聊开发', 2, ''],
  [26740, 'xiaoman', '小满', 1, '刚入门，请多指教'],
  [21356, 'beidao', '北岛网络', 2, '游戏辅助工具开发'],
  [24981, 'muyu', '木鱼', 0, ''],
] as const

/** Developers who deal with the demo accounts. Nobody can sign in as one of them. */
export const neighbours = store(() =>
  NEIGHBOURS.map(([uid, user, name, power, gxqm], index) =>
    developer({
      uid,
      user,
      name,
      power,
      gxqm,
      pass: '',
      qq: `${uid}${uid % 9973}`,
      avatar: `/files/faces/${index + 9}.svg`,
      rmb: (uid * 37) % 90_000,
      rmb_tc: power * 61_850 + (uid % 7919),
    }),
  ),
)

/** Whoever has balances. */
export const everybody = (world: World) => [...world.accounts, ...neighbours(world)]

/**
 * Takes the uid as text too, as the transfer requests pass it; an unknown or non-numeric one is
 * refused.
 */
export const personOf = (world: World, uid: number | string) =>
  everybody(world).find(person => person.uid === Number(uid)) ?? refuse('用户不存在')
