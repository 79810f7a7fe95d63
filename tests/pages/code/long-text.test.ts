/*
 * Sends the same keys to the app's editor and to a plain text area on a second page, and compares
 * the two texts after each step. A seeded generator makes the steps, so a failing seed can be run
 * again with the same keys. The second page takes over the editor's width and font, because moves
 * by line depend on where lines wrap. At the end the saved file has to equal the text area's
 * value.
 */
import type { CDPSession, Page } from '@playwright/test'
import { expect, spell, test } from '../app'
import { entry, openDisk, row } from '../netdisk/words'

/** A longer hunt: SEEDS=40 npm run pages -- tests/pages/code */
const SEEDS = Number(process.env.SEEDS) || 2
/**
 * A seed gives 225 steps: 7 at the start, 15 rounds of 10, 11 more in each of 5 rounds, and 13 at
 * the end.
 */
const ROUNDS = 15

/** The first box of the field ends at line 40. */
const TEXT = Array.from({ length: 900 }, (_, line) => ['', `a${line}`, 'x', '\t<b>&amp; 字', ' y '][line % 5]).join(
  '\n',
)

/**
 * Repeated entries are weights: Enter comes up in 3 of 12 draws, "k" in 1.
 */
const EDITS = [
  'Enter',
  'Enter',
  'Enter',
  'Backspace',
  'Backspace',
  'Backspace',
  'Delete',
  'Delete',
  'k',
  'Space',
  'paste',
  'compose',
]
const RARE_EDITS = ['take back a word', 'Control+Delete', 'Control+X', 'insert', 'give up composing']
const MOVES = ['ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', 'Home', 'End'].flatMap(key => [key, `Shift+${key}`])
const PASTED = ['\n', 'p\n\n\t q\n', '\n\nr', 's\r\nt', '🙂\u00a0']

type Step = [action: string, detail?: string]

/** Bursts of keys at the text's ends and where two boxes meet; then single edits, undone and redone. */
function* stepsOf(seed: number): Generator<Step> {
  // The start must not be 0, which would stay 0 for ever; seeds count from 1. Products stay below
  // 2^53 and thus exact. For seed 1 the first draw is 7919 * 48271 = 382258049, and modulo 9 that
  // is 5, so the first random jump goes to '40'.
  let state = seed * 7919
  const below = (limit: number) => (state = (state * 48271) % 0x7fffffff) % limit
  const pick = (list: string[]) => list[below(list.length)]!
  // One edit in about six is a rare one. A text to paste is drawn for each edit, also where the
  // action ignores it.
  const edit = (): Step => [pick(below(6) ? EDITS : RARE_EDITS), pick(PASTED)]
  // A line joined into a blank one that was just made.
  yield* [['jump', '39'], ['End'], ['Enter'], ['Enter'], ['ArrowDown'], ['Home'], ['Backspace']] as Step[]
  for (let round = 0; round < ROUNDS; round++) {
    // Negative numbers count from the end: -1 is the last line, -2 the one above it.
    yield ['jump', pick(['0', '-1', '-2', '38', '39', '40', '41', '439', '440'])]
    for (let key = 0; key < 9; key++) yield below(3) ? edit() : [pick(MOVES)]
    if (round % 3) continue
    // Selects at least a line, from the place where two boxes meet and from inside the first, and
    // then edits over the selection.
    for (const line of ['39', '3'])
      yield* [
        ['jump', line],
        ['Shift+ArrowDown'],
        [pick(MOVES.filter(key => /Shift.*(Down|Right)/.test(key)))],
        [pick(EDITS), pick(PASTED)],
      ] as Step[]
    // Two steps back and one forward again, so undoing and redoing are both compared.
    yield* [['Control+Z'], ['Control+Z'], ['Control+Shift+Z']] as Step[]
  }
  yield ['Control+A']
  for (let key = 0; key < 12; key++) yield edit()
}

/**
 * Carries out one step on one page. The result is the text that was cut, or an empty string for
 * other actions, so the caller can compare the two pages in either case.
 */
async function carryOut(page: Page, keyboard: CDPSession, [action, detail = '']: Step) {
  if (action === 'jump') {
    await page.keyboard.press(Number(detail) < 0 ? 'Control+End' : 'Control+Home')
    // The key before went to the text's start or end, and the rest goes line by line: 39 means 39
    // lines down, -2 means one line up from the last.
    await page.evaluate(lines => {
      for (let left = lines < 0 ? -lines - 1 : lines; left > 0; left--)
        getSelection()?.modify('move', lines < 0 ? 'backward' : 'forward', 'line')
    }, Number(detail))
    // After such a move a text area would remember the column even through edits.
    await page.keyboard.press(Number(detail) < 0 ? 'End' : 'Home')
  } else if (action === 'paste') {
    await page.evaluate(text => navigator.clipboard.writeText(text), detail)
    await page.keyboard.press('Control+V')
  } else if (action === 'insert') await page.keyboard.insertText(detail.replace('\r', ''))
  else if (action === 'compose') {
    // The word grows from "n" to "ni" and is then replaced by the character, as an input method
    // does it.
    await spell(keyboard, 'n')
    await spell(keyboard, 'ni')
    await page.keyboard.insertText('你')
  } else if (action === 'give up composing') {
    await spell(keyboard, 'n')
    // An empty spelling ends the composition without leaving a letter.
    await spell(keyboard, '')
  }
  // From a line's start the two take back words of different length, and both may.
  else if (action === 'take back a word') for (const key of ['k', 'Control+Backspace']) await page.keyboard.press(key)
  else await page.keyboard.press(action)
  return action === 'Control+X' ? page.evaluate(() => navigator.clipboard.readText()) : ''
}

/** Only the surroundings of the first difference. */
function difference(one: string, other: string) {
  if (one === other) return undefined
  let place = 0
  // This ends because the texts differ: where one is the beginning of the other, a character meets
  // undefined. For "ab" and "abc" the place is 2.
  while (one[place] === other[place]) place++
  return [one, other].map(text => JSON.stringify(text.slice(Math.max(0, place - 20), place + 20))).join(' instead of ')
}

for (let seed = 1; seed <= SEEDS; seed++)
  test(`random keys change a long text as they change a plain text area (seed ${seed})`, async ({
    app,
    page,
    context,
  }) => {
    test.slow()
    await context.grantPermissions(['clipboard-read', 'clipboard-write'])
    // The stored entry is changed in place, and the same object shows at the end what was saved.
    const file = Object.assign(entry(app, 'config.json')!, { content: new Blob([TEXT]) })
    await openDisk(app)
    await row(app, 'config.json').click()
    await app.tap('锁定')
    const field = app.top.getByRole('textbox', { name: '文件内容' })
    await expect(field).toHaveAttribute('contenteditable')

    const twin = await context.newPage()
    // The styles that decide where a line wraps are read from the editor, so that up, down, Home
    // and End mean the same on both pages.
    const look = await field.evaluate(element =>
      ['width', 'padding', 'word-break', 'tab-size', 'font-family', 'font-size']
        .map(name => `${name}:${getComputedStyle(element).getPropertyValue(name)}`)
        .join(';'),
    )
    await twin.route('**/twin', route =>
      route.fulfill({
        contentType: 'text/html',
        body: '<meta name="viewport" content="width=device-width"><html lang="zh-CN"><textarea spellcheck="false"></textarea>',
      }),
    )
    await twin.goto('/twin')
    const plain = twin.getByRole('textbox')
    await plain.evaluate(
      (area: HTMLTextAreaElement, [value, style]) =>
        Object.assign(area, { value, style: `${style};box-sizing:border-box;border:0;overflow:hidden` }),
      [TEXT, look],
    )
    await plain.focus()
    await field.focus()

    const [ours, theirs] = await Promise.all([context.newCDPSession(page), context.newCDPSession(twin)])
    const done: string[] = []
    let before = ''
    for (const step of stepsOf(seed)) {
      done.push(step[0] + (/jump|paste|insert/.test(step[0]) ? JSON.stringify(step[1]) : ''))
      // One page after the other, never together: they share the clipboard, and a paste or cut
      // could otherwise take the other's text.
      const cut = [await carryOut(page, ours, step), await carryOut(twin, theirs, step)] as const
      const [shown, { wanted, around }] = await Promise.all([
        page.evaluate(() => document.querySelector('.code-lines')?.textContent ?? ''),
        twin.evaluate(() => {
          const { value, selectionStart: start, selectionEnd: end } = document.querySelector('textarea')!
          // The editor paints a line end after the last line too, so one is added here.
          return {
            wanted: `${value}\n`,
            around: `${value.slice(Math.max(0, start - 12), start)}[${value.slice(start, end).slice(0, 30)}]${value.slice(end, end + 12)}`,
          }
        }),
      ])
      // The texts are compared first; what was cut counts only if they agree.
      const wrong = difference(shown, wanted) ?? difference(...cut)
      expect(wrong, `${done.slice(-12).join(', ')} at ${JSON.stringify(before)}`).toBeUndefined()
      // Kept for the next step, whose failure message then shows the selection as it was before
      // the key.
      before = around
    }
    await app.tap('保存')
    await expect.poll(() => file.content.text()).toBe(await plain.inputValue())
  })
