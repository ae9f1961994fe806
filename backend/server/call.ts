import type { EndpointKey } from '../../src/api/endpoints'
import type { Books, Session, User } from '../books'
import type { Params } from './params'

/** An error response. `fault` describes the client's mistake, if it caused the error. */
export class Refusal extends Error {
  constructor(
    readonly envelope: { code: number; msg: string; data: unknown },
    readonly fault?: string,
  ) {
    super(envelope.msg)
  }
}

/** Refuses for a business reason, such as sold out or wrong password. Not a client fault. */
export function refuse(msg: string, data: unknown = null, code = 400): never {
  throw new Refusal({ code, msg, data })
}

/** Refuses with one of the error codes that the client acts on, such as "CR100013". */
export function refuseWith(errCode: string, errMsg: string): never {
  throw new Refusal({ code: 500, msg: errMsg, data: { errCode, errMsg } })
}

/** Refuses a request that a correct client never sends, and records it in `backend.faults`. */
export function blame(fault: string, msg = '参数错误'): never {
  throw new Refusal({ code: 400, msg, data: null }, fault)
}

/** A success response with a custom message. */
export class Done {
  constructor(
    readonly msg: string,
    readonly data: unknown = null,
  ) {}
}

/** A response without the JSON envelope, such as a static file. */
export class Raw {
  constructor(
    readonly type: string,
    readonly body: Buffer | string,
    readonly headers: Record<string, string> = {},
  ) {}
}

export interface Upload {
  type: string
  body: Buffer
}

export interface Call {
  params: Params
  method: string
  books: Books
  session: Session | undefined
  user: User | undefined
  file: Upload | undefined
}
export type GuestCall = Call & { session: Session }
export type MemberCall = GuestCall & { user: User }

type Handlers<C> = { [key in EndpointKey]?: (call: C) => unknown }

/** A service's handlers by access level: anybody, any known session, or logged-in users only. */
export interface Service {
  open?: Handlers<Call>
  guest?: Handlers<GuestCall>
  member?: Handlers<MemberCall>
}
