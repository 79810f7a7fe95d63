/*
 * Checks the text work behind the code editor: cutting into blocks, colouring, marking a searched
 * word and restoring line ends. What the tests share is that no character may be lost or changed
 * on the way.
 */
import { expect, test } from 'vitest'
import { cutIntoBlocks } from '@/components/code/blocks'
import { highlightJs, highlightJson, highlightLua, markWord } from '@/components/code/highlight'
import { restoreLineEnds } from '@/components/code/line-ends'

const long = Array.from({ length: 400 }, (_, line) => `line ${line}`).join('\n')

test.each([
  ['a line at the top', `new\n${long}`],
  ['a letter at the start of a block', long.replace('line 40\n', 'xline 40\n')],
  ['two blocks joined', long.replace('line 39\n', 'line 39')],
  ['a line at the end', `${long}\n`],
])('%s leaves the other blocks alone', (_, edited) => {
  const before = cutIntoBlocks(long)
  const after = cutIntoBlocks(edited, before)
  expect(after.map(block => block.text).join('')).toBe(`${edited}\n`)
  expect(after.every(block => block.text.split('\n').length === block.count + 1)).toBe(true)
  // `includes` compares objects, not text, so a block counts as untouched only if the same object
  // is reused. One edit may renew two blocks at most, and keys must stay unique for rendering.
  expect(after.filter(block => !before.includes(block)).length).toBeLessThanOrEqual(2)
  expect(new Set(after.map(block => block.key)).size).toBe(after.length)
})

// With 160 empty lines the old blocks match from the top as well as from the bottom. If one were
// used for both ends, the joined text would come out too long.
test('blocks that look alike are not counted twice', () => {
  for (const text of ['\n'.repeat(100), ''])
    expect(
      cutIntoBlocks(text, cutIntoBlocks('\n'.repeat(159)))
        .map(block => block.text)
        .join(''),
    ).toBe(`${text}\n`)
})

test.each([
  [highlightJs, 'if (get("//a")) // 12', 'keyword:if func:get string:"//a" comment:// 12'],
  [highlightLua, 'local n = 0x1F -- 注释', 'keyword:local number:0x1F comment:-- 注释'],
  [highlightJson, '"a": ["b", null]', 'attr:"a" string:"b" keyword:null'],
])('colours line %#', (highlight, line, colours) => {
  const tokens = highlight(line)
  expect(tokens.map(token => token.text).join('')).toBe(line)
  expect(
    tokens
      .filter(token => token.type)
      .map(({ type, text }) => `${type}:${text}`)
      .join(' '),
  ).toBe(colours)
})

// The dot is taken literally, so `axb(` is no match, and the marked parts keep the case they have
// in the text.
test('marks a word as it is written, in any case', () => {
  expect(
    markWord([{ text: 'A.b( axb( a.B(' }], 'a.b(')
      .filter(token => token.marked)
      .map(token => token.text),
  ).toEqual(['A.b(', 'a.B('])
})

// The typed text has only plain line feeds, and the old ends are put back where lines match. Added
// lines get the given end. With a lone return before an emptied line, `\r` and `\n` would merge
// into one end, so the return is widened to `\r\n`.
test.each([
  ['a letter among mixed ends', 'a\r\nb\nc\rd', 'a\nbx\nc\nd', 'a\r\nbx\nc\rd'],
  ['a new line', 'a\r\nb\nc', 'a\nb\nx\nc', 'a\r\nb\nx\r\nc'],
  ['a line cut in two', 'a\r\nbx\nc', 'a\nb\nx\nc', 'a\r\nb\r\nx\nc'],
  ['a line taken out', 'a\r\nb\r\nc\nd', 'a\nc\nd', 'a\r\nc\nd'],
  ['the last line taken out', 'a\r\nb\nc', 'a\nb', 'a\r\nb'],
  ['a line emptied after a lone return', 'a\rb\nc', 'a\n\nc', 'a\r\n\nc'],
  ['a text that was down to one line', 'a', 'a\n', 'a\r\n'],
])('%s leaves the other line ends as they were', (_, before, typed, after) => {
  expect(restoreLineEnds(before, typed, '\r\n')).toBe(after)
})
