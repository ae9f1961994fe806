import type { CallEnd, ReplyEnvelope } from './client'

type Asked<Reply> = PromiseLike<Reply> & { ended: Promise<CallEnd> }

/** `how` is 'reply' but `reply` is missing when the request client has handled the refusal itself, as with 401 and 403. */
export interface Settled<Reply = ReplyEnvelope> {
  reply?: Reply
  how: CallEnd
}

/** Waits until a call has ended, whatever the outcome. Returns how it ended, and the response if there is a usable one. */
export async function settled<Reply = ReplyEnvelope>(call: Asked<Reply>): Promise<Settled<Reply>> {
  let reply: Reply | undefined
  void call.then(given => (reply = given))
  const how = await call.ended
  await Promise.resolve() // Lets the `then` above run first.
  return { reply, how }
}
