/**
 * What comes from the service or from storage is read into its record once, here at the edge. What can't be read is left
 * out, and the rest goes on.
 *
 *     export const readDevice = recordReader({ id: 0, name: '', online: false, tags: listReader(readText) })
 *     export type Device = ReturnType<typeof readDevice>
 *     const devices = readList(reply.data?.list, readDevice)
 */
type Reader<Value> = (value: unknown) => Value

export const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null && !Array.isArray(value)

/** The fields of an object; anything else has none. */
export const readFields = (value: unknown) => isRecord(value) ? value : {}

/** What a JSON text holds; nothing when it is none. */
export function readJson(text: string): unknown {
  try {
    return JSON.parse(text)
  }
  catch {
    return undefined
  }
}

/** A number is a text too; an empty one takes the fallback. */
export function readText(value: unknown, fallback = ''): string {
  return (typeof value === 'string' || Number.isFinite(value) ? String(value) : '') || fallback
}

/** 7 or "7"; undefined for what is no number, so that a missing figure needn't be shown as 0. */
export function readOptionalNumber(value: unknown): number | undefined {
  const text = readText(value).trim()
  return text && Number.isFinite(Number(text)) ? Number(text) : undefined
}

export const readNumber = (value: unknown, fallback = 0) => readOptionalNumber(value) ?? fallback

/** An id stays the number or the text that it came as. */
export const readId = (value: unknown) => typeof value === 'number' ? value : readText(value)

/** On as true, 1, "1", "true" or "y". */
export const readFlag = (value: unknown, fallback = false) => value === undefined || value === null ? fallback : ([true, 1, '1', 'true', 'y'] as unknown[]).includes(value)

/** For switches that are also on as any number but 0, such as a count or a time. */
export const readTruth = (value: unknown) => readFlag(value) || readNumber(value) !== 0

/** The items that can be read: holes are left out, and so is whatever `read` gives nothing for. */
export function readList<Item>(value: unknown, read: Reader<Item | undefined>): Item[] {
  if (!Array.isArray(value)) return []
  return value.map(item => item === null || item === undefined ? undefined : read(item)).filter(item => item !== undefined)
}

export const listReader = <Item>(read: Reader<Item | undefined>) => (value: unknown) => readList(value, read)

/** One of a few known values, else the first of them. */
export const choiceReader = <const Choice extends string | number>(...choices: [Choice, ...Choice[]]) =>
  (value: unknown) => choices.find(choice => String(choice) === readText(value)) ?? choices[0]

type Shape = Record<string, string | number | boolean | Reader<unknown>>
type Read<Field> = Field extends Reader<infer Value> ? Value : Field extends string ? string : Field extends number ? number : boolean

/** Each field of the shape is a reader, or the text, number or switch that stands in when the field is missing. */
export function recordReader<Given extends Shape>(shape: Given) {
  return (value: unknown) => {
    const given = readFields(value)
    return Object.fromEntries(Object.entries(shape).map(([name, field]) => [name, readField(given[name], field)])) as { [Name in keyof Given]: Read<Given[Name]> }
  }
}

/**
 * For records whose fields may all be missing: those that came are read, the others stay missing. Fields that have no
 * reader pass as they are, so give one to each that is shown or reckoned with. What is no object gives nothing.
 */
export function partialReader<Fields>(readers: { [Name in keyof Fields]?: Reader<Fields[Name]> }) {
  return (value: unknown) => {
    if (!isRecord(value)) return undefined
    const read = Object.entries(readers as Record<string, Reader<unknown>>).filter(([name]) => value[name] !== undefined).map(([name, reader]) => [name, reader(value[name])])
    return { ...value, ...Object.fromEntries(read) } as Fields
  }
}

/** The readers of several texts, for a `partialReader`. */
export const texts = <Name extends string>(...names: Name[]) => Object.fromEntries(names.map(name => [name, readText])) as Record<Name, Reader<string>>

function readField(value: unknown, field: Shape[string]) {
  if (typeof field === 'function') return field(value)
  if (typeof field === 'string') return readText(value, field)
  return typeof field === 'number' ? readNumber(value, field) : readFlag(value, field)
}
