/*
 * Keeps the interfaces that apps have opened and the last id given out, and fills them with demo
 * data at the start. index.ts changes the state in place, adding what `newInterface` makes, and
 * sends items out through `recordOf`, which flattens the kind into the record and writes the times
 * as text.
 */
import { readInterfaceConfig, type InterfaceCryptoConfig, type InterfaceRecord } from '../../src/api/apps/interfaces'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import { seeded, store } from '../world'
import { CATALOGUE, type InterfaceKind } from './catalogue'

export interface OpenedInterface extends Pick<InterfaceRecord, 'id' | 'active' | 'total' | 'note'> {
  appid: number
  /**
   * The catalogue's own object and not a copy, since index.ts finds out by `===` whether a kind is
   * already open.
   */
  kind: InterfaceKind
  openedAt: number
  /** Free ones have no end. */
  endsAt?: number
  config: InterfaceCryptoConfig
}

/**
 * A paid kind starts with 30 days. For a free one `&&` passes on the missing price, which leaves
 * the end undefined.
 */
export const newInterface = (id: number, appid: number, kind: InterfaceKind): OpenedInterface => ({
  id,
  appid,
  kind,
  active: true,
  total: 0,
  note: '',
  config: readInterfaceConfig({}),
  openedAt: Date.now(),
  endsAt: kind.monthly && Date.now() + 30 * DAY_MS,
})

/** How many of the catalogue's first interfaces the demo's applications have opened. */
const OPENED = [7, 5, 3, 2, 3]
const NOTES: Record<string, string> = {
  kmlogon: '主登录入口，勿停用',
  heartbeat: '客户端每 60 秒一次',
  userreg: '活动结束，暂停注册',
}

export const interfaceStore = store(() => {
  const { between } = seeded(12)
  let lastId = 1000
  // App ids are the places in `OPENED` counted from 1. Shifting by twice the place divides the
  // totals by 1, 4, 16, 64 and 256, so later apps look less used. The times are drawn in hours:
  // opened 20 to 40 days ago, ending 3 to 300 days from now.
  const opened = OPENED.flatMap((count, place) =>
    CATALOGUE.slice(0, count).map((kind): OpenedInterface => ({
      ...newInterface(++lastId, place + 1, kind),
      active: kind.api_path !== 'userreg',
      total: between(2000, 180_000) >> (place * 2),
      note: NOTES[kind.api_path] ?? '',
      openedAt: Date.now() - (between(480, 960) * DAY_MS) / 24,
      endsAt: kind.monthly && Date.now() + (between(72, 7200) * DAY_MS) / 24,
    })),
  )
  return { opened, lastId }
})

/**
 * An interface without an end gets an empty `endtime`, not a date.
 */
export const recordOf = ({
  id,
  appid,
  kind,
  active,
  total,
  note,
  openedAt,
  endsAt,
}: OpenedInterface): InterfaceRecord => ({
  id,
  active,
  total,
  note,
  proid: kind.id,
  program_name: kind.name,
  desc: kind.desc,
  api_path: kind.api_path,
  api_url: `api.php?api=${kind.api_path}&app=${appid}`,
  date: writeServiceTime(openedAt),
  endtime: endsAt ? writeServiceTime(endsAt) : '',
})
