import { expect, test } from 'vitest'
import { formatMessageNodes } from '@/pages/ai-assistant/answer/blocks'
import { buildPosterChatItems, posterHeight, splitIntoPages } from '@/pages/ai-assistant/share/poster-layout'
import { redactShareText } from '@/pages/ai-assistant/share/redact'
import { buildConversationShare, cleanShareMarkdown } from '@/pages/ai-assistant/share/share-model'
import { makeMessage } from '@/pages/ai-assistant/store/records'

const S = '[已隐藏敏感信息]'
const H = '[已隐藏]'

test.each([
  [`token: eyJ${'x'.repeat(12)}.${'y'.repeat(12)}.${'z'.repeat(9)}`, `token: ${H}`, 2],
  [
    `用 Bearer ${'x'.repeat(20)} 或 sk-${'y'.repeat(16)} 或 AKIA${'Z'.repeat(16)} 或 ${'ab'.repeat(16)}`,
    `用 ${S} 或 ${S} 或 ${S} 或 ${S}`,
    4,
  ],
  ['卡密：NV8K2M，access_token = abc;', `卡密：${H}，access_token = ${H};`, 2],
  [
    '**密码**：abc **口令：** def **机器码：ghi** 私钥：**jkl**',
    `**密码**：${H} **口令：** ${H} **机器码：${H}** 私钥：**${H}**`,
    4,
  ],
  ['{"password": "a b,c", \'api_key\': \'k\', "name": "x"}', `{"password": "${H}", 'api_key': '${H}', "name": "x"}`, 2],
  ['新的卡密：\nNV8K2M\n示例 token:\n```lua\n```', `新的卡密：\n${H}\n示例 token:\n\`\`\`lua\n\`\`\``, 1],
  ['卡密：\n- NV1（月卡）\n- NV2 (年卡)\n- NV3', `卡密：\n- ${H}\n- ${H}\n- ${H}`, 3],
  ['Authorization: Basic dXNlcg==\nCookie: a=1; b=2\n完', `Authorization: ${H}\nCookie: ${H}\n完`, 2],
  ['-----BEGIN RSA PRIVATE KEY-----\nMIIE\nxyz\n-----END RSA PRIVATE KEY-----\n完', `${S}\n完`, 1],
  [
    '| **卡密** | 卡密数量 |\n|---|---|\n| NV1 | 3 |\n\n| 项 | 值 |\n|---|---|\n| 密码 | abc |',
    `| **卡密** | 卡密数量 |\n|---|---|\n| ${H} | 3 |\n\n| 项 | 值 |\n|---|---|\n| 密码 | ${H} |`,
    2,
  ],
  [
    '| 项 | 值 | 说明 |\n|:-|:-:|-|\n| 密码 | abc | 旧 |\n\n卡密 | 状态\n-- | --\nNV1 | 正常',
    `| 项 | 值 | 说明 |\n|:-|:-:|-|\n| 密码 | ${H} | 旧 |\n\n卡密 | 状态\n-- | --\n| ${H} | 正常 |`,
    2,
  ],
  [
    '**生成的卡密：**\n\n1. NV1\n2. `NV2`\n```\nNV3\n```\n版本\nv2',
    `**生成的卡密：**\n\n1. ${H}\n2. ${H}\n\`\`\`\n${H}\n\`\`\`\n版本\nv2`,
    3,
  ],
  [
    '\'password\' => \'a\', t["secret"] = "b", token := "c", token == "d"',
    `'password' => '${H}', t["secret"] = "${H}", token := "${H}", token == "${H}"`,
    4,
  ],
  [
    '{\\"token\\":\\"a\\", 口令：“b c” 密码：`d e` token: Bearer f',
    `{\\"token\\":${H}, 口令：${H} 密码：${H} token: ${H}`,
    4,
  ],
  ['卡密：`A`、`B`，卡密：“C”（月卡）、“D”（年卡） 和 E 完', `卡密：${H}，卡密：${H}（年卡） 和 E 完`, 2],
  ['卡密：**`A`**, **`B`** 或 `C`、D。token: `a`, `secret`: b', `卡密：**${H}。token: ${H}, \`secret\`: ${H}`, 3],
  [
    '密码：\nabc123 请妥善保管\n口令：\n@bc!、d2\n`e`, `f`\n私钥：\n\n> #k9，别外传',
    `密码：\n${H} 请妥善保管\n口令：\n${H}\n${H}\n私钥：\n\n> ${H}，别外传`,
    4,
  ],
  [
    '卡密：\nNV1 2026-01-01\nNV2 月卡\n- “NV 3”：年卡\nsee the list',
    `卡密：\n${H} 2026-01-01\n${H} 月卡\n- ${H}：年卡\nsee the list`,
    3,
  ],
  [
    '密码：\n### 说明\n卡密：\n|ID|\n密码：\n13800138000 是电话',
    `密码：\n### 说明\n卡密：\n|ID|\n密码：\n${S} 是电话`,
    1,
  ],
  [
    '密码（password）：a\n新密码（pwd）：b\n凭据（app_secret）：c\n名称（name）：d',
    `密码（password）：${H}\n新密码（pwd）：${H}\n凭据（app_secret）：${H}\n名称（name）：d`,
    3,
  ],
  [
    '电话13800138000，a.b@c.cn，10.0.0.999，11010119900307123X，6222 0202 0000 1234 完',
    `电话${S}，${S}，${S}，${S}，${S} 完`,
    5,
  ],
  [
    'https://a.test/p?k=1 https://a.test/reset/0123456789xyzxyzxyz',
    'https://a.test/p?[参数已隐藏] https://a.test/reset/[路径凭证已隐藏]',
    2,
  ],
  ['版本 3.2.1，订单 A13800138000，卡密管理：打开', '版本 3.2.1，订单 A13800138000，卡密管理：打开', 0],
])('hides the secrets of %j', (given, text, count) => {
  expect(redactShareText(given)).toEqual({ text, count })
})

// Each took seconds while a pattern searched it again from every position.
test.each([
  ['- ', ' '],
  ['- 名称：', ' '],
  ['', '['],
  ['', '[a](http:'],
  ['', 'http://'],
  ['', 'eyJ-'],
  ['密码：\na', '('],
  ['密码：', ' '],
])('%j followed by a long run of %j is formatted and shared at once', (start, unit) => {
  const text = `${start}${unit.repeat(100_000 / unit.length)}好\u2028好`
  const { user } = process.cpuUsage()
  formatMessageNodes(text)
  buildConversationShare([makeMessage('assistant', text, '')], '')
  expect(process.cpuUsage().user - user).toBeLessThan(1_000_000)
})

test('markdown becomes plain text', () => {
  expect(cleanShareMarkdown('## 标题\n> **粗** *斜* `码` 2*3*4\n---\n\n\n\n  + [文档](https://a.test)\n2) 二')).toBe(
    '标题\n粗 斜 码 2*3*4\n\n  • 文档（https://a.test）\n2. 二',
  )
})

test('a share leaves out what failed or is empty, and keeps code as it is but for its secrets', () => {
  const { messages, count } = buildConversationShare(
    [
      makeMessage('user', '密码🔑：abc', '', '**原话** 13800138000'),
      { ...makeMessage('user', '失败的', ''), failed: true },
      makeMessage('user', '🎉', ''),
      makeMessage('assistant', '```py\n# 注释\n- a: __b__\nsecret = k\n```', ''),
    ],
    '标题',
  )
  expect(count).toBe(3)
  expect(messages.map(({ quote, blocks }) => [quote, blocks])).toEqual([
    [`原话 ${S}`, [{ type: 'text', text: `密码：${H}` }]],
    ['', [{ type: 'code', label: 'py', code: `# 注释\n- a: __b__\nsecret = ${H}` }]],
  ])
})

test('a long message goes on in further bubbles and pages', () => {
  const itemsOf = (text: string) =>
    buildPosterChatItems(
      [{ id: '1', role: 'user', quote: '引'.repeat(200), blocks: [{ type: 'text', text }] }],
      line => line.text.length * 24,
    )
  const items = itemsOf('字'.repeat(600))
  expect(items.map(({ lines, quote, continued }) => [lines.length, quote.length, continued])).toEqual([
    [13, 4, false],
    [13, 0, true],
    [4, 0, true],
  ])
  expect(splitIntoPages(items).map(page => page.length)).toEqual([2, 1])
  expect(posterHeight(itemsOf('短'))).toBe(900)
})
