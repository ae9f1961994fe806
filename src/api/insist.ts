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
 * Retries a request whose response is lost, for data that a page can't do without. Returns undefined if all attempts are lost or there is
 * no usable response. Only for reads, with their toasts turned off: `{ warning: false }`.
 */
export async function insist<Data>(request: () => Call<Data>, times?: number): Promise<ReplyEnvelope<Data> | undefined> {
  return (await withRetries(request, times)).reply
}

/** Like `insist`, but returns a call that ends the way its last attempt did. */
export function insistent<Data>(request: () => Call<Data>): Call<Data> {
  const { call, resolve, end } = openCall<Data>()
  void withRetries(request).then(({ reply, how }) => {
    if (reply) resolve(reply)
    end(how)
  })
  return call
}
