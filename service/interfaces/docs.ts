/*
 * Turns one catalogue kind into the documentation shown for it: tables as HTML rows, a sample
 * reply as JSON and a sample call as JavaScript. `docOf` adds what all kinds share, namely the app
 * id, the two optional proof parameters and the common errors, to what the kind lists itself. The
 * tables show all parameters, while the sample address and sample code use only the required ones.
 */
import type { InterfaceDoc } from '../../src/api/apps/interfaces'
import type { InterfaceKind, Parameter } from './catalogue'

/**
 * Without the optional mark, so it stays in each sample as well as in the table.
 */
const APP: Parameter = ['应用', 'app', 1, '应用的 APPID']
const PROOF: Parameter[] = [
  ['时间戳', 't', 1798257600, '开启时间差校验后必填', true],
  ['签名', 'sign', '', '开启数据签名后必填', true],
]

const COMMON_ERRORS: InterfaceKind['errors'] = [
  [101, '应用不存在'],
  [102, '应用已关闭'],
  [103, '接口未开通、已封禁或已到期'],
  [104, '签名不正确，可开启<b>调试模式</b>比对'],
  [105, '设备时间与服务器相差过大'],
  [106, '数据解密失败，请检查加密类型与密钥'],
]

/**
 * Cells are joined as HTML without escaping, so callers may pass markup and must pass nothing that
 * is not meant as markup.
 */
const rows = (lines: (string | number)[][]) =>
  lines.map(cells => `<tr>${cells.map(cell => `<td>${cell}</td>`).join('')}</tr>`).join('')
const typeOf = (example: string | number) => (typeof example === 'number' ? 'int' : 'string')
const errorRows = (errors: InterfaceKind['errors']) =>
  rows(errors.map(([code, meaning]) => [`<code>${code}</code>`, 'int', meaning]))

/**
 * Values are placed between single quotes as they are, so an example in the catalogue must not
 * contain one. For a kind without parameters the body holds just `app: '1'`.
 */
const example = ({ name, api_path }: InterfaceKind, origin: string, needed: Parameter[]) => `// ${name}（未开启加密时）
const body = new URLSearchParams({
${needed.map(([, variable, value]) => `  ${variable}: '${value}',`).join('\n')}
})
const host = '${origin}'
const reply = await fetch(
  host + '/api.php?api=${api_path}',
  { method: 'POST', body },
)
const { code, msg } = await reply.json()
if (code !== 200) throw new Error(msg)
console.log(msg)`

export function docOf(kind: InterfaceKind, origin: string): InterfaceDoc {
  const { name, desc, api_path, takes, gives } = kind
  const apiUrl = `${origin}/api.php?api=${api_path}`
  // The fifth element is the optional mark. For `cloudfn` this keeps `app`, `token` and `name` and
  // drops `args`.
  const needed = [APP, ...takes].filter(([, , , , optional]) => !optional)
  // A kind that gives nothing, such as `feedback`, yields an empty object for `msg`.
  const reply = { code: 200, msg: Object.fromEntries(gives.map(([field, value]) => [field, value])) }
  // The address already carries `?api=`, so each sample parameter is appended with `&`: the one
  // for `time` ends in `?api=time&app=1`.
  return {
    name,
    desc,
    apiUrl,
    active: !kind.maintained,
    apiReturn: 'JSON',
    apiRequest: 'GET / POST',
    requestExample: apiUrl + needed.map(([, variable, value]) => `&${variable}=${encodeURIComponent(value)}`).join(''),
    requestTable: rows(
      [APP, ...takes, ...PROOF].map(([label, variable, value, meaning, optional]) => [
        label,
        `<code>${variable}</code>`,
        optional ? '否' : '<b>是</b>',
        typeOf(value),
        meaning,
      ]),
    ),
    returnTable: rows([
      ['<code>code</code>', 'int', '<code>200</code> 为成功，其余见错误码'],
      ['<code>msg</code>', 'object', '成功时为结果，失败时为原因'],
      ...gives.map(([field, value, meaning]) => [`<code>msg.${field}</code>`, typeOf(value), meaning]),
    ]),
    demoHtml: JSON.stringify(reply, null, 2),
    defaultErrorHtml: errorRows(COMMON_ERRORS),
    errorHtml: errorRows(kind.errors),
    exampleHtml: kind.maintained ? '' : example(kind, origin, needed),
  }
}
