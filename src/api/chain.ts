import { openCall, type Call } from './client'
import { settled } from './settled'

/** Waits for a successful response and returns its data. */
type Need = <Data>(call: Call<Data>) => Promise<Data>

/**
 * Runs dependent requests as one call that resolves with what `steps` returns. The first request that doesn't succeed ends the chain with
 * its own outcome:
 *
 *     chain(async need => {
 *       const { id } = await need(get('getHe_first'))
 *       return need(get('getHe_second', { id }))
 *     })
 */
export function chain<Data>(steps: (need: Need) => Promise<Data>): Call<Data> {
  const { call, resolve, end } = openCall<Data>()
  let msg = ''

  const need: Need = async <Answer>(asked: Call<Answer>) => {
    const { reply, how } = await settled(asked)
    if (reply?.code === 200) {
      msg = reply.msg
      return reply.data
    }
    if (reply) resolve(reply as never)
    end(how)
    return new Promise<never>(() => {})
  }

  void steps(need).then(data => {
    resolve({ code: 200, msg, data })
    end('reply')
  }, error => {
    // A step has thrown on a response of an unexpected shape: the caller must not wait for ever.
    console.error(error)
    end('failed')
  })
  return call
}
