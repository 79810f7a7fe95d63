import { expect, test } from 'vitest'
import { readFolderEntry, readNetdiskConfig, readNetdiskItem, readStorageInfo } from '@/api/netdisk/netdisk'
import { getFileIcon } from '@/pages/netdisk/file-icons'
import { planBatch } from '@/pages/netdisk/list/batch-plan'
import { formatTime } from '@/pages/netdisk/list/texts'
import { fileLang, highlighterFor } from '@/pages/netdisk/preview/syntax'
import { buyable, costOf, presetsOf, typedMb, writeAmount } from '@/pages/netdisk/purchase/amounts'
import { barsOf, ringSlices } from '@/pages/netdisk/stats/charts'
import { webAddress } from '@/utils/page/link'
import { formatBytes } from '@/utils/text/bytes'
import { pictures } from '../../../art/pictures'

test.each([
  ['2026-06-10 11:01:00', '59分钟前'],
  ['2026-06-09 12:01:00', '23小时前'],
  ['2026-06-09 11:00:00', '06-09'],
  ['2025-12-31 23:00:00', '2025-12-31'],
  ['2026-06-10 12:05:00', '0分钟前'],
  ['', ''],
])('a file of "%s" is from "%s"', (time, text) => {
  expect(formatTime(time, Date.parse('2026-06-10T12:00:00+08:00'))).toBe(text)
})

test.each([
  ['AppImage', 'exe'],
  ['PNG', 'image-PNG'],
  ['lua', 'code'],
  ['constructor', 'UNTITLED'],
  ['', 'UNTITLED'],
])('"%s" has the icon %s', (extension, name) => {
  expect(getFileIcon(extension)).toBe(`/static/res/img/${name}.png`)
  expect(pictures[getFileIcon(extension)]).toBeDefined()
})

test.each([
  [0, '0 B'],
  [0.4, '0 B'],
  [1024, '1 KB'],
  [1536, '1.5 KB'],
  [1024 ** 3, '1 GB'],
  [1024 ** 5, '1024 TB'],
])('%d bytes are %s', (bytes, text) => {
  expect(formatBytes(bytes)).toBe(text)
})

test.each([
  ['/files/a.zip', `${location.origin}/files/a.zip`],
  ['//cdn.test/a.zip', `${location.protocol}//cdn.test/a.zip`],
  ['https://cdn.test/a.zip', 'https://cdn.test/a.zip'],
  ...['//', 'a.zip', 'javascript:alert(1)', '', undefined].map((given): [string | undefined, string] => [given, '']),
])('the address "%s" leads to "%s"', (given, address) => expect(webAddress(given)).toBe(address))

test('a batch sends only what no selected folder takes along, also in a tree that runs in a circle', () => {
  const tree = [
    [0, 0],
    [1, 0],
    [2, 1],
    [3, 0],
    [8, 9],
    [9, 8],
  ].map(([id, parent_id]) => readFolderEntry({ id: String(id), parent_id }))
  const folder = readNetdiskItem({ id: 1, parent_id: 0, is_folder: '1' })
  const deep = readNetdiskItem({ id: 20, parent_id: '2' })
  const circling = readNetdiskItem({ id: 21, parent_id: 8 })
  const plan = planBatch([deep, folder, circling], tree)
  expect(plan.roots).toEqual([folder, circling])
  expect(plan.allowed.map(({ id }) => id)).toEqual([0, 3, 8, 9])
  expect(plan.snapshot.filter(item => plan.isLeft(item, [folder]))).toEqual([circling])
})

const terms = readStorageInfo({ buy_unit: 100, buy_price: '1.1', can_buy: 1560, max_buy_times: 20 })

test.each([
  ['149', 'MB', 100, '100'],
  ['150', 'MB', 200, '200'],
  ['1.5', 'GB', 1500, '1.46'],
  ['abc', 'MB', 100, '100'],
  ['1560', 'MB', 1500, '1500'],
  ['9', 'GB', 1500, '1.46'],
] as const)('%s %s buys %d MB', (text, unit, mb, shown) => {
  expect(buyable(terms, typedMb(text, unit))).toBe(mb)
  expect(writeAmount(mb, unit)).toBe(shown)
})

test('offers only what can be bought, at a price in whole fen', () => {
  expect(
    [{}, { can_buy: 250 }, { can_buy: 60 }, { max_buy_times: 0 }].map(
      other => presetsOf({ ...terms, ...other }).length,
    ),
  ).toEqual([8, 2, 0, 0])
  expect(buyable({ ...terms, can_buy: 60 }, 100)).toBe(0)
  expect(costOf(terms, 300)).toBe(330)
})

test.each([
  ['a.TS', 'let a = get("//x") + 0x1F', 'keyword:let func:get string:"//x" number:0x1F'],
  ['a.sql', 'select 1.5e3 FROM t -- all', 'keyword:select number:1.5e3 keyword:FROM comment:-- all'],
  ['a.json', '{"a": true}', 'string:"a"'],
  ['a.php', '<?php echo $if; # done', 'keyword:<?php keyword:echo variable:$if comment:# done'],
  ['a.xml', '<a data-x="1"/><!-- b -->', 'tag:<a attr:data-x= string:"1" tag:/> comment:<!-- b -->'],
  ['a.css', '/* open', ''],
])('colours a line of %s', (name, line, colours) => {
  const tokens = highlighterFor(fileLang(name))(line)
  expect(tokens.map(token => token.text).join('')).toBe(line)
  expect(
    tokens
      .filter(token => token.type)
      .map(({ type, text }) => `${type}:${text}`)
      .join(' '),
  ).toBe(colours)
})

test.each([
  [[7], [360]],
  [
    [5, 0, 5],
    [180, 0, 180],
  ],
  [
    [99, 1],
    [353.46, 6.54],
  ],
  [[0], [0]],
  [Array(180).fill(1), Array(180).fill(2)],
])('shares out ring %#', (values, sweeps) => {
  expect(ringSlices(values).map(({ sweep }) => Number(sweep.toFixed(2)))).toEqual(sweeps)
})

test('a small value keeps a bar, and an average of nothing lies at the bottom', () => {
  expect(barsOf([1000, 1, 0]).heights).toEqual([170, 4, 0])
  expect(barsOf([0, 0])).toEqual({ heights: [0, 0], average: 0, averageTop: 266 })
})

test('an empty banned extension does not ban the names without one', () => {
  expect(readNetdiskConfig({ banned_extensions: ['', 'jsp'] }).banned_extensions).toEqual(['jsp'])
})
