import { openCall, type Call, type ReplyEnvelope } from './client'
import { settled } from './settled'

const pause = 300

/**
 * For what a page can't do without: asks again when the reply gets lost. Nothing comes back if it stays lost, or
 * if there is no reply to work with. Only for reads, and without toasts of their own: `{ warning: false }`.
 */
export async function insist<Data>(ask: () => Call<Data>, times = 3): Promise<ReplyEnvelope<Data> | undefined> {
  const { reply, how } = await settled(ask())
  if (how !== 'failed' || times <= 1) return reply
  await new Promise(resolve => setTimeout(resolve, pause))
  return insist(ask, times - 1)
}

/** The same as a call, for who hangs on its end. */
export function insistent<Data>(ask: () => Call<Data>): Call<Data> {
  const { call, resolve, end } = openCall<Data>()
  void insist(ask).then(reply => {
    if (reply) resolve(reply)
    end(reply ? 'reply' : 'failed')
  })
  return call
}
