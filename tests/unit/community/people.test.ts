/*
 * Checks the small rules around people in the chat: shortened counters, cover tips, mutes and the
 * limits on a report. The settings go through the same readers as replies of the service, so their
 * defaults are tested along with the rules.
 */
import { expect, test } from 'vitest'
import { readCoverOptions } from '@/api/community/covers'
import { readReportConfig } from '@/api/community/reports'
import { globalMuteHint, muteMinutesLeft, typedUpTo } from '@/pages/chat/info/speaking-limits'
import { coverTip, formatNum } from '@/pages/chat/person/profile-texts'
import { validate } from '@/pages/chat/reporting/rules'

test.each([
  [9999, '9999'],
  [10_000, '1w'],
  [15_000, '1.5w'],
  [99_999, '10w'],
  [1e8, '1亿'],
])('a counter of %i reads %s', (count, text) => {
  expect(formatNum(count)).toBe(text)
})

test.each([
  [{ audit_mode: 'ai', audit_name: '智能审核' }, '支持 jpg/png，单张不超过 4096KB；上传后需经智能审核'],
  [{ exts: ['gif', 'webp'], max_size: 500, cover_status: 'rejected' }, '支持 gif/webp，单张不超过 500KB'],
  [{ cover_status: 'rejected', cover_reason: '含二维码' }, '上次提交未通过：含二维码'],
  [{ cover_status: 'pending', cover_reason: '含二维码' }, '已提交的背景图正在审核中，通过后自动生效'],
])("the cover's tip for %j", (options, tip) => {
  expect(coverTip(readCoverOptions(options))).toBe(tip)
})

test("a mute of all is counted in whole minutes, and a slip of the finger doesn't lift it", () => {
  expect(
    [1090, 999].map(all_mute_until => muteMinutesLeft({ all_mute_until, interval_seconds: 0 }, 1_000_000)),
  ).toEqual([2, 0])
  // Empty text means 0, but a mistyped number gives `undefined`, so it can't be mistaken for a
  // mute of no length.
  expect(['', '43200', '43201', '-1', '6o'].map(text => typedUpTo(text, 43_200))).toEqual([
    0,
    43_200,
    undefined,
    undefined,
    undefined,
  ])
  expect(globalMuteHint('90')).toContain('（约 1.5 小时）')
  expect(globalMuteHint('59')).not.toContain('小时')
})

// The explanation is trimmed and counted in whole characters, so two emojis fit a limit of 2. A
// limit of 0 is a real limit, while a missing one allows any amount.
test.each([
  [{ text_rule: 'required' }, {}, { reason: ' ' }, '请填写举报说明'],
  [{}, { text_length: 2 }, { reason: ' 😀😀 ' }, ''],
  [{}, { text_length: 2 }, { reason: '😀😀!' }, '举报说明超过字数限制'],
  [{ image_rule: 'required', chat_rule: 'required' }, {}, {}, '请添加截图证据'],
  [{}, { image_count: 1 }, { images: [{ id: 1 }, { id: 2 }] }, '截图数量超过限制'],
  [{}, { chat_count: 0 }, { selected: [1] }, '聊天证据数量超过限制'],
  [{}, {}, { reason: '长'.repeat(5000), images: [{ id: 1 }], selected: [1] }, ''],
])('a report of the type %j with the limits %j: case %#', (type, limits, entries, fault) => {
  const config = readReportConfig({ types: [type], limits })
  expect(validate(config.types[0], config.limits, { reason: '', images: [], selected: [], ...entries })).toBe(fault)
})
