import { openCall, type Call, type ReplyEnvelope } from './client'
import { settled, type Settled } from './settled'

const pause = 300

async function withRetries<Data>(request: () => Call<Data>, times = 3): Promise<Settled<ReplyEnvelope<Data>>> {
  const outcome = await settled(request())
  if (outcome.how !== 'failed' || times <= 1) return outcome
  await new Promise(resolve => setTimeout(resolve, pause))
  return withRetries(request, times - 1)
}

/**
 * For what a page can't do without: asks again when the reply gets lost. Nothing comes back if it stays lost, or
 * if there is no reply to work with. Only for reads, and without toasts of their own: `{ warning: false }`.
 */
export async function insist<Data>(request: () => Call<Data>, times?: number): Promise<ReplyEnvelope<Data> | undefined> {
  return (await withRetries(request, times)).reply
}

/** The same as a call, which ends as its last attempt did. */
export function insistent<Data>(request: () => Call<Data>): Call<Data> {
  const { call, resolve, end } = openCall<Data>()
  void withRetries(request).then(({ reply, how }) => {
    if (reply) resolve(reply)
    end(how)
  })
  return call
}
