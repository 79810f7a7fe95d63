/**
 * Readers turn untrusted data, from the service or from storage, into typed records, once. A value that can't be read
 * gets its default or is skipped; nothing throws.
 *
 *     export const readDevice = recordReader({ id: 0, name: '', online: false, tags: listReader(readText) })
 *     export type Device = ReturnType<typeof readDevice>
 *     const devices = readList(reply.data?.list, readDevice)
 */
type Reader<Value> = (value: unknown) => Value

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The value if it is an object, else an empty one. */
export const readFields = (value: unknown) => (isRecord(value) ? value : {})

/** Parses JSON; undefined if it is invalid. */
export function readJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Numbers are converted to text; an empty text gives the fallback. */
export function readText(value: unknown, fallback = ''): string {
  return (typeof value === 'string' || Number.isFinite(value) ? String(value) : '') || fallback
}

/** 7 or "7"; undefined for anything else, so that a missing figure isn't shown as 0. */
export function readOptionalNumber(value: unknown): number | undefined {
  const text = readText(value).trim()
  return text && Number.isFinite(Number(text)) ? Number(text) : undefined
}

/** A switch sent as true or false counts as 1 or 0. */
export const readNumber = (value: unknown, fallback = 0) =>
  typeof value === 'boolean' ? Number(value) : (readOptionalNumber(value) ?? fallback)

/** An id keeps its type, number or text. */
export const readId = (value: unknown) => (typeof value === 'number' ? value : readText(value))

/** True for true, 1, "1", "true" and "y". */
export const readFlag = (value: unknown) => ([true, 1, '1', 'true', 'y'] as unknown[]).includes(value)

/** Like `readFlag`, but any non-zero number, such as a count or a time, is true as well. */
export const readTruth = (value: unknown, fallback = false) =>
  value === undefined || value === null ? fallback : readFlag(value) || readNumber(value) !== 0

/** Reads a list, skipping empty items and those for which `read` returns undefined. */
export function readList<Item>(value: unknown, read: Reader<Item | undefined>): Item[] {
  if (!Array.isArray(value)) return []
  return value
    .map(item => (item === null || item === undefined ? undefined : read(item)))
    .filter(item => item !== undefined)
}

export const listReader =
  <Item>(read: Reader<Item | undefined>) =>
  (value: unknown) =>
    readList(value, read)

/** One of the given values; anything else gives the first. */
export const choiceReader =
  <const Choice extends string | number>(...choices: [Choice, ...Choice[]]) =>
  (value: unknown) =>
    choices.find(choice => String(choice) === readText(value)) ?? choices[0]

type Shape = Record<string, string | number | boolean | Reader<unknown>>
type Read<Field> =
  Field extends Reader<infer Value> ? Value : Field extends string ? string : Field extends number ? number : boolean

/** Each field of the shape is a reader, or a default value whose type decides how the field is read. */
export function recordReader<Given extends Shape>(shape: Given) {
  return (value: unknown) => {
    const given = readFields(value)
    return Object.fromEntries(Object.entries(shape).map(([name, field]) => [name, readField(given[name], field)])) as {
      [Name in keyof Given]: Read<Given[Name]>
    }
  }
}

/**
 * For records with optional fields: missing ones stay missing. Fields without a reader pass through unchecked, so give
 * one to every field that is shown or calculated with. A non-object gives undefined.
 */
export function partialReader<Fields>(readers: { [Name in keyof Fields]?: Reader<Fields[Name]> }) {
  return (value: unknown) => {
    if (!isRecord(value)) return undefined
    const read = Object.entries(readers as Record<string, Reader<unknown>>)
      .filter(([name]) => value[name] !== undefined)
      .map(([name, reader]) => [name, reader(value[name])])
    return { ...value, ...Object.fromEntries(read) } as Fields
  }
}

/** The readers of several texts, for a `partialReader`. */
export const texts = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, readText])) as Record<Name, Reader<string>>

function readField(value: unknown, field: Shape[string]) {
  if (typeof field === 'function') return field(value)
  if (typeof field === 'string') return readText(value, field)
  return typeof field === 'number' ? readNumber(value, field) : readTruth(value, field)
}
