/**
 * Turns a table row or a group of labelled items into a card: one value becomes the title, the id
 * becomes the badge, and the rest stay as fields with a tone. Both builders strike out the title
 * and id they found, so neither shows twice. They pick them by matching labels against the
 * patterns below.
 */
export interface DataField {
  label: string
  value: string
  tone: 'danger' | 'highlight' | ''
}

/** A row of a table, or a group of labelled items: on a phone a card reads better than either. */
export interface DataCard {
  title: string
  badge: string
  fields: DataField[]
}

export interface Item {
  label: string
  value: string
}

const ID_LABEL = /^(id|编号|(应用|记录)\s*id)$/i
const TITLE_COLUMN = /名称|应用名|标题|项目|用户名|账号|卡密|工单|公告/
export const TITLE_LABEL = /^(名称|应用名称|应用名|标题|项目|用户|账号|卡密|工单|公告)$/

export function shareToneOf(label: string, value: string): DataField['tone'] {
  // Tested before the label, or 状态 with the value 未启用 would be highlighted for its label alone.
  if (/未启用|未激活|已停用|失败|异常|禁用|已过期/.test(value)) return 'danger'
  return /状态|启用|正常|在线|可用|激活|成功|余额|金额/.test(label) || /已启用|正常|在线|可用|已激活|成功/.test(value)
    ? 'highlight'
    : ''
}

export const withoutMarks = (text: string) => text.replace(/\*\*|__|`/g, '').trim()

export function tableCardModel(headerCells: string[], rowCells: string[]): DataCard {
  const [header, row] = [headerCells.map(withoutMarks), rowCells.map(withoutMarks)]
  const idColumn = header.findIndex(label => ID_LABEL.test(label))
  const named = header.findIndex((label, column) => column !== idColumn && TITLE_COLUMN.test(label))
  // Without a matching header the first column that isn't the id serves: `Number(idColumn === 0)`
  // is 1 when the id stands in column 0, and 0 otherwise. The headers ID, 备注 thus give column 1.
  const titleColumn = named < 0 ? Number(idColumn === 0) : named
  return {
    title: row[titleColumn] || row[0] || '数据项',
    badge: row[idColumn] ? `${header[idColumn]} ${row[idColumn]}` : '',
    fields: header
      .map((label, column) => ({
        label: label || '字段',
        value: row[column] || '-',
        tone: shareToneOf(label, row[column] ?? ''),
      }))
      .filter((_, column) => column !== idColumn && column !== titleColumn),
  }
}

export function itemCardModel(items: Item[], fallbackTitle: string): DataCard {
  const name = items.find(({ label }) => TITLE_LABEL.test(label))
  const id = items.find(({ label }) => ID_LABEL.test(label))
  return {
    title: name?.value ?? fallbackTitle,
    badge: id ? `${id.label} ${id.value}` : '',
    fields: items
      .filter(item => item !== name && item !== id)
      .map(({ label, value }) => ({ label, value, tone: shareToneOf(label, value) })),
  }
}
