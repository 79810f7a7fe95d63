/*
 * Checks how values of uncertain type from the service, and amounts typed by the user, become
 * numbers, flags, texts and times. Unreadable input falls back to a default where a record is
 * read, and to undefined where money is at stake.
 */
import { expect, test } from 'vitest'
import { editablePrivateTexts, readCardKey, restingState } from '@/api/keys/card-keys'
import { readFen, typedFen } from '@/api/money'
import { readFlag, readNumber, recordReader } from '@/api/read'
import { isPast, readServiceTime, writeServiceTime } from '@/api/time'

test('a key is read whatever its fields have become', () => {
  // Wrong types are turned into the expected one where possible: a number becomes text and an
  // array its JSON. Where that fails, as with `many`, the default of 0 is used.
  const key = readCardKey({
    id: '7',
    kami: 12345,
    note: null,
    uns: 'many',
    private: ['a'],
    pause_enabled: '1',
    usetime: '2026-01-01 00:00:00',
    endtime: null,
  })
  expect(key).toMatchObject({ id: 7, kami: '12345', note: '', uns: 0, private: '["a"]', pause_enabled: 0 })
  expect(restingState(key).status_text).toBe('已使用')
})

// A plain yes/no field takes a count or a timestamp as yes. `readFlag` is stricter and accepts
// just true, `y` and 1 sent as text among these.
test.each([
  [true, true, true],
  ['y', true, true],
  ['1', true, true],
  [3, true, false],
  ['1767225600', true, false],
  [0, false, false],
  ['0', false, false],
  ['n', false, false],
  ['', false, false],
  [null, false, false],
])('a yes/no field sent as %j is %j, and as a listed value %j', (sent, on, listed) => {
  expect(recordReader({ on: false })({ on: sent })).toEqual({ on })
  expect(readFlag(sent)).toBe(listed)
})

test('a switch counts as 1 or 0, but never as an amount', () => {
  // The fallback of 1 is for a missing value; false is a value and gives 0.
  expect([readNumber(true), readNumber(false, 1), readNumber(undefined, 1)]).toEqual([1, 0, 1])
  expect(readFen(true)).toBeUndefined()
})

// An element that isn't text is kept as its JSON, and data that is no list becomes a single entry.
test.each([
  ['', []],
  ['["a",{"b":1}]', ['a', '{"b":1}']],
  ['线路1', ['线路1']],
  ['{"line":1}', ['{"line":1}']],
])('the editor loses nothing of the private data %j', (stored, texts) => {
  expect(editablePrivateTexts(stored)).toEqual(texts)
})

test("the service's times are China's, wherever the phone is", () => {
  // Months count from 0 in `Date.UTC`, so this is 27 February, 23:05 UTC, which is 07:05 on the
  // 28th in China.
  const moment = Date.UTC(2026, 1, 27, 23, 5)
  expect(readServiceTime('2026-02-28 07:05:00')).toBe(moment)
  expect(writeServiceTime(moment)).toBe('2026-02-28 07:05:00')
  // A text without a real date counts as not past, so nothing expires because of it.
  for (const text of ['', '永久', '0000-00-00 00:00:00']) expect(isPast(text)).toBe(false)
})

// A point without digits on one side is accepted, but a third decimal is refused and not rounded
// to 0.
test.each([
  ['19.9', 1990],
  [' 0.07 ', 7],
  ['1.', 100],
  ['.5', 50],
  ['1,000', undefined],
  ['1e3', undefined],
  ['0.001', undefined],
  ['-1', undefined],
  ['', undefined],
])('the typed amount %j', (text, fen) => {
  expect(typedFen(text)).toBe(fen)
})
