/*
 * Touches one element in a small piece of markup and checks which element markPressed returns and
 * marks, be it the touched one or one around it.
 */
import { expect, test } from 'vitest'
import { markPressed } from '@/shell/press-feedback'

test.each([
  [
    'the text in a button, not the card around it',
    '<div class="link-card"><button><b id="touched">保存</b></button></div>',
    'BUTTON',
  ],
  ['a named class in any case', '<div class="Primary-Link" id="touched"></div>', 'DIV'],
  [
    'nothing for a button that is switched off',
    '<div class="link-card"><button disabled id="touched">保存</button></div>',
    undefined,
  ],
  ['nothing for a plain row', '<div class="link-row" id="touched"></div>', undefined],
])('a touch marks %s', (_what, markup, marked) => {
  document.body.innerHTML = markup
  expect(markPressed(document.getElementById('touched'))?.tagName).toBe(marked)
  // Counting over the whole document proves that the card around a button is not marked along with
  // it.
  expect(document.querySelectorAll('.is-norv-press')).toHaveLength(marked ? 1 : 0)
})
