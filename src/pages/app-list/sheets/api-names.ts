import { readFields, readJson, readText } from '@/api/read'

/** An interface's old name, and the one that the developer gives it. */
export interface ApiNameRow {
  original: string
  newname: string
}

/** Unreadable JSON gives no rows. */
export function readApiNames(text: string): ApiNameRow[] {
  const { original_names, new_names } = readFields(readJson(text))
  if (!Array.isArray(original_names) || !Array.isArray(new_names)) return []
  return original_names.map((original, place) => ({
    original: readText(original),
    newname: readText(new_names[place]),
  }))
}

/** The mapping to send, or the first invalid row's error. Blank rows are skipped. */
export function writeApiNames(rows: readonly ApiNameRow[]): { text: string } | { fault: string } {
  const original_names: string[] = []
  const new_names: string[] = []
  for (const row of rows) {
    const original = row.original.trim()
    const newname = row.newname.trim()
    if (!original && !newname) continue
    if (!original || !newname) return { fault: '接口名不能为空' }
    if (original_names.includes(original)) return { fault: `原接口名存在重复: ${original}` }
    if (new_names.includes(newname)) return { fault: `新接口名存在重复: ${newname}` }
    original_names.push(original)
    new_names.push(newname)
  }
  return { text: JSON.stringify({ original_names, new_names }) }
}
