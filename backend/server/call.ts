import type { EndpointKey } from '../../src/api/endpoints'
import type { Books, Session, User } from '../books'
import type { Params } from './params'

/** A reply that isn't a success. `fault` says what the client did wrong, when it is to blame. */
export class Refusal extends Error {
  constructor(
    readonly envelope: { code: number; msg: string; data: unknown },
    readonly fault?: string,
  ) {
    super(envelope.msg)
  }
}

/** Refuses as the business demands: sold out, wrong password. The client did nothing wrong. */
export function refuse(msg: string, data: unknown = null, code = 400): never {
  throw new Refusal({ code, msg, data })
}

/** Refuses with one of the error codes that the client acts on, such as "CR100013". */
export function refuseWith(errCode: string, errMsg: string): never {
  throw new Refusal({ code: 500, msg: errMsg, data: { errCode, errMsg } })
}

/** Refuses what a sound client never sends, and notes it in `backend.faults`. */
export function blame(fault: string, msg = '参数错误'): never {
  throw new Refusal({ code: 400, msg, data: null }, fault)
}

/** A success with a message of its own. */
export class Done {
  constructor(
    readonly msg: string,
    readonly data: unknown = null,
  ) {}
}

/** A reply that is no envelope, such as a static file. */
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

/** What a service answers, by who may ask: anybody, any known session, or only who is logged in. */
export interface Service {
  open?: Handlers<Call>
  guest?: Handlers<GuestCall>
  member?: Handlers<MemberCall>
}
