/*
 * Checks how a function's typed input is read and how its code and result are shown.
 */
import { expect, test } from 'vitest'
import { describeResult, readInput, summary } from '@/pages/cloud-function/function-texts'

// Anything but an object is wrapped under `value`, blank text counts as an empty object, and
// `undefined` marks invalid JSON.
test.each([
  ['  ', {}],
  ['5', { value: 5 }],
  ['null', { value: null }],
  ['[1]', { value: [1] }],
  ['{\n "a": 1 }', { a: 1 }],
  ['{a:1}', undefined],
  ['{"a":1,}', undefined],
])('input %j', (text, input) => expect(readInput(text)).toEqual(input))

test.each([
  [null, '函数返回了空值'],
  [undefined, '函数返回了空值'],
  [0, '0'],
  [false, 'false'],
  ['文字', '文字'],
  [[1], '[\n  1\n]'],
])('result %j', (value, text) => expect(describeResult(value)).toBe(text))

test('a summary is one line of at most 140 characters', () => {
  expect(summary('')).toBe('（空代码）')
  // Each run of white space becomes one space, so 70 pairs fill the 140 characters.
  expect(summary('a\n\t '.repeat(100))).toBe(`${'a '.repeat(70)}…`)
})
