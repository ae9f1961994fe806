import type { CallEnd, ReplyEnvelope } from './client'

type Asked<Reply> = PromiseLike<Reply> & { ended: Promise<CallEnd> }

/** A call that ended as `reply` without one was refused in a way that the request client has dealt with, such as 401 and 403. */
export interface Settled<Reply = ReplyEnvelope> {
  reply?: Reply
  how: CallEnd
}

/** Waits for a call however it goes: the reply, if there is one to work with, and how it has ended. */
export async function settled<Reply = ReplyEnvelope>(call: Asked<Reply>): Promise<Settled<Reply>> {
  let reply: Reply | undefined
  void call.then(given => (reply = given))
  const how = await call.ended
  await Promise.resolve() // Lets the reply go first.
  return { reply, how }
}
