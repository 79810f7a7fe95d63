import type { Operation } from '../src/api/operations'
import type { Account, World } from './world'

/** What arrives with a request: every field as text, and who sent it. */
export interface Call {
  /** The signed-in developer. Reading it refuses a caller who isn't signed in. */
  readonly account: Account
  /** The same, or nobody. */
  readonly visitor: Account | undefined
  readonly token: string
  readonly file?: File
}

/** Fields as they travel: as text, and what may be left out is perhaps not there. */
export type Received<Fields> = { [Name in keyof Fields]: string }
type Answer<Op> =
  Op extends Operation<unknown, infer Data, infer TopLevel>
    ? Reply<Data, TopLevel> | Promise<Reply<Data, TopLevel>>
    : never

/** One function for each operation; a forgotten one or a wrong answer doesn't compile. */
export type Handlers<Ops> = {
  [Name in keyof Ops]: (
    fields: Received<Ops[Name] extends Operation<infer Fields, unknown, unknown> ? Fields : never>,
    call: Call,
  ) => Answer<Ops[Name]>
}

export type Area<Ops> = (world: World) => Handlers<Ops>

export interface Reply<Data, TopLevel = unknown> {
  body: { code: number; msg: string; data: Data } & TopLevel
  /** Sent as the whole body, instead of the envelope. */
  text?: string
}

export function ok<Data = null>(data: Data, msg?: string): Reply<Data>
export function ok<Data, TopLevel>(data: Data, msg: string, topLevel: TopLevel): Reply<Data, TopLevel>
export function ok(data: unknown = null, msg = '操作成功', topLevel = {}) {
  return { body: { code: 0, msg, data, ...topLevel } }
}

/** The rows that a request's `page` and `limit` ask for, and how many there are in all. */
export function pageOf<Row>(rows: readonly Row[], { page, limit }: { page?: string; limit?: string }) {
  const size = Number(limit) || 10
  const start = (Math.max(1, Number(page) || 1) - 1) * size
  return { total: rows.length, list: rows.slice(start, start + size), has_more: start + size < rows.length }
}

/** Ends a request with a message for the user. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 1,
    readonly topLevel: object = {},
  ) {
    super(message)
  }
}

export function refuse(message: string, code?: number, topLevel?: object): never {
  throw new Refusal(message, code, topLevel)
}
