import { cellsOf } from '../answer/blocks'
import { withoutMarks } from '../answer/cards'

const SECRET = '[已隐藏敏感信息]'
const HIDDEN = '[已隐藏]'
const LABELS =
  '密码|口令|password|token|api[_ -]?key|secret|私钥|卡密|授权码|激活码|机器码|设备码|cookie|session|authorization'

const REMARK = String.raw`[^\S\n]?[（(][^（()）\n]{1,40}[）)]`
/** What stands between a label and its value: a remark as in "密码（pwd）：", and the marks of bold text, code and quoted keys. */
const LEAD_IN = String.raw`[*_\`"'”’）\]\\]*(?:${REMARK}\**)?[^\S\n]*(?:=>|:=|=+(?![=>])|：|:(?!=))(?:[^\S\n]|\*\*|__)*`
const QUOTED = String.raw`"(?:[^"\\\n]|\\.)+"|'[^'\n]+'|“[^“”\n]+”|\`[^\`\s][^\`\n]*\``
const BARE = String.raw`(?:Bearer +)?(?!\*\*)[^\s，。；,;]+?(?=(?:\*\*)?(?:[\s，。；,;]|$))`
/** A further value of the same label. A quoted word before a colon is the next label instead. */
const FURTHER = String.raw`\**(?:${REMARK})?(?:[ 、，,/和与及或]{1,5}\**(?:${QUOTED})(?!\** ?[：:=])|、[\w-]+(?![\w-]|[：:=]))`
const VALUE = `(?:${QUOTED})(?:${FURTHER})*|${BARE}`

const hideValue = (_all: string, label: string, value: string) =>
  label + (/^(["']).*\1$/.test(value) ? value[0] + HIDDEN + value[0] : HIDDEN)

/** In this order; each sees what the ones before it have left. An optional tail keeps a long near miss from being searched again and again. */
const RULES: [RegExp, (all: string, ...groups: string[]) => string][] = [
  [
    /-----BEGIN [A-Z ]{0,40}PRIVATE KEY[A-Z ]{0,40}-----[\s\S]*?(?:-----END [A-Z ]{0,40}PRIVATE KEY[A-Z ]{0,40}-----|(?=```)|$)/g,
    () => SECRET,
  ],
  [new RegExp(`((?:authorization|cookie)${LEAD_IN})([^\\s*].*)`, 'gi'), hideValue],
  [/\b(?:Bearer\s+)?eyJ[\w-]{10,}(\.[\w-]{10,}\.[\w-]{8,})?/gi, (all, tail) => (tail ? SECRET : all)],
  [/\bBearer\s+[\w.~+/-]{20,}/gi, () => SECRET],
  [/\b(?:sk|pk|ak|ghp|gho|github_pat)[-_][\w-]{16,}/gi, () => SECRET],
  [/\bAKIA[A-Z\d]{16}\b/g, () => SECRET],
  [/\b[\da-f]{32,}\b/gi, () => SECRET],
  [new RegExp(`((?:${LABELS})${LEAD_IN})(${VALUE})`, 'gim'), hideValue],
  [/\b1[3-9]\d{9}\b/g, () => SECRET],
  [/[\w.%+-]{1,128}@[a-z\d.-]+\.[a-z]{2,}/gi, () => SECRET],
  [/\b\d{1,3}(?:\.\d{1,3}){3}\b/g, () => SECRET],
  [/\b\d{17}[\dx]\b/gi, () => SECRET],
  [/\b\d(?:[ -]*\d){15,18}\b/g, () => SECRET],
  [/(https?:\/\/[^\s?#]+)([?#]\S*)?/gi, (all, address, query) => (query ? `${address}?[参数已隐藏]` : all)],
  [
    /(https?:\/\/\S{0,2000}?\/(?:reset|verify|activate|confirm|invite|auth|login|share)\/)[\w.~+%/-]{16,}/gi,
    (_all, address) => `${address}[路径凭证已隐藏]`,
  ],
]

const isLabel = (cell = '') => new RegExp(`(?:${LABELS})[：:]?$`, 'i').test(withoutMarks(cell))

/** Also the short ones, which the screen makes no cards of. */
const isTableRule = (line = '') => /^[\s|:-]+$/.test(line) && line.includes('|') && line.includes('-')

/** In a table a label stands above its values, or in the cell before one. */
function hideCells(text: string, hide: () => string) {
  let header: string[] = []
  return text
    .split('\n')
    .map((line, place, lines) => {
      if (!line.includes('|')) header = []
      if (isTableRule(lines[place + 1]) && line.includes('|')) header = cellsOf(line)
      else if (!isTableRule(line) && (header.length || line.trim().startsWith('|'))) {
        const cells = cellsOf(line)
        const isSecret = (cell: string, column: number) =>
          cell !== '' && cell !== SECRET && (isLabel(header[column]) || isLabel(cells[column - 1]))
        if (cells.some(isSecret))
          return `| ${cells.map((cell, column) => (isSecret(cell, column) ? hide() : cell)).join(' | ')} |`
      }
      return line
    })
    .join('\n')
}

const LABEL_ABOVE = new RegExp(`(?:${LABELS})${LEAD_IN}$`, 'i')
const WORD = String.raw`(?:\[已隐藏(?:敏感信息)?\]|[!-~])+`
/** A line's indent and bullet, its values, and the rest. */
const LISTED_VALUE = new RegExp(
  String.raw`^([\s>]*(?:(?:[-*+•]|\d+[.)])\s+)?)(?!\`{3}|\|)((?:${QUOTED}|${WORD})(?:${FURTHER})*)(.*)`,
  's',
)
const ONLY_REMARK = new RegExp(`^${REMARK}$`)

/** Values may also stand below their label, one a line and perhaps with words after them: bare, as a list or as code. */
function hideLists(text: string, hide: () => string) {
  let expected: 'first' | 'further' | undefined
  return text
    .split('\n')
    .map(line => {
      if (/^\s*(```.*)?$/.test(line)) return line
      const [, lead, value = '', rest = ''] = (expected && LISTED_VALUE.exec(line)) || []
      // English prose or code ends the list.
      const isProse = expected === 'further' && /^[A-Z]?[a-z]+$/.test(value) && /^ +[!-~]/.test(rest)
      const isValue = /[^-*_#=`]/.test(value) && !isProse
      expected = LABEL_ABOVE.test(line) ? 'first' : isValue ? 'further' : undefined
      if (!isValue || [SECRET, HIDDEN].includes(withoutMarks(value))) return line
      return lead + hide() + (ONLY_REMARK.test(rest.trim()) ? '' : rest)
    })
    .join('\n')
}

/** Hides the common secrets and personal data of a text, and counts them. */
export function redactShareText(given: string) {
  let count = 0
  let text = given
  for (const [shape, replace] of RULES) {
    text = text.replace(shape, (all, ...groups) => {
      const replaced = replace(all, ...groups)
      if (replaced !== all) count++
      return replaced
    })
  }
  function hide() {
    count++
    return HIDDEN
  }
  return { text: hideLists(hideCells(text, hide), hide), count }
}
