import { expect, test } from 'vitest'
import { h, render } from 'vue'
import AnswerText from '@/pages/ai-assistant/answer/answer-text'
import { formatMessageNodes, type Block } from '@/pages/ai-assistant/answer/blocks'

const told = (block: Block) =>
  block.type === 'text'
    ? block.text
    : block.type === 'code'
      ? `<${block.label}>${block.code}`
      : block.cards
          .map(
            ({ title, badge, fields }) =>
              `[${title}|${badge}|${fields.map(({ label, value, tone }) => `${label}=${value}${tone && `!${tone}`}`).join()}]`,
          )
          .join('')

test.each([
  ['items name their card', '- 名称：A\n- 状态：正常\n- ID：7', ['[A|ID 7|状态=正常!highlight]']],
  [
    'the line before names a card without a name',
    '应用信息：\n- **状态**：正常\n- **余额：** 5',
    ['[应用信息||状态=正常!highlight,余额=5!highlight]'],
  ],
  ['a single item stays one', '应用信息：\n* 状态: 正常', ['应用信息：\n- 状态：正常']],
  [
    'an empty line parts groups',
    '概览\n- 版本：1\n\n- 版本：2\n完',
    ['概览：', '[数据项 1||版本=1][数据项 2||版本=2]', '完'],
  ],
  ['a name begins a group', '1. 名称：A\n2. 版本：1\n3. 名称：B', ['[A||版本=1][B||]']],
  [
    'a table, also indented and short of cells',
    '| 应用ID | 应用名称 | 状态 |\n|:---|---|---|\n  | 12 | **Demo** | 已停用 |\n| | B |',
    ['[Demo|应用ID 12|状态=已停用!danger][B||状态=-!highlight]'],
  ],
  ['a table without rows', '| a | b |\n|---|---|', ['| a | b |\n|---|---|']],
  [
    'code stays code',
    '看：\n```yaml\n- name: $$a\n- port: `1`\n\n| a |\n|---|\n| 1 |\n```\n完',
    ['看：', '<yaml>- name: $$a\n- port: `1`\n\n| a |\n|---|\n| 1 |', '完'],
  ],
  ['code that broke off, inside a list', '- 步骤\n  ```js\n  if (a) {\n    b()', ['- 步骤', '<js>if (a) {\n  b()']],
  [
    'addresses, times and bold words are no labels',
    '- https://a.test/x\n- 每天 12:30 执行\n**注意**：别删',
    ['- https://a.test/x\n- 每天 12:30 执行\n**注意**：别删'],
  ],
])('%s', (_name, answer, blocks) => {
  expect(formatMessageNodes(answer).map(told)).toEqual(blocks)
})

test('prose holds only the elements of the formatter', () => {
  const place = document.createElement('div')
  render(
    h(AnswerText, { text: '### <img src=x onerror=a>\n1) **粗 `a`** 和 `**b**`\n## [链接](javascript:a) %%CODE0%%' }),
    place,
  )
  expect([...place.querySelectorAll('code')].map(code => code.textContent)).toEqual(['a', '**b**'])
  expect(place.querySelector('img, a')).toBeNull()
  expect(place.querySelector('strong')?.textContent).toBe('粗 a')
  expect(place.textContent).toBe('<img src=x onerror=a>•粗 a 和 **b**## [链接](javascript:a) %%CODE0%%')
})
