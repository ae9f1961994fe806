import type { Call, ReplyEnvelope } from './client'

const pause = 300

/**
 * For what a page can't do without: asks again when the reply gets lost. Nothing comes back if it stays lost, or
 * if there is no reply to work with. Only for reads, and without toasts of their own: `{ warning: false }`.
 */
export async function insist<Data>(ask: () => Call<Data>, times = 3): Promise<ReplyEnvelope<Data> | undefined> {
  const call = ask()
  let reply: ReplyEnvelope<Data> | undefined
  void call.then(value => (reply = value))
  if (await call.ended !== 'failed' || times <= 1) return reply
  await new Promise(resolve => setTimeout(resolve, pause))
  return insist(ask, times - 1)
}
