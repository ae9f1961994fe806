import { settled, type Call } from '@/api'
import { showLoad } from '@/common/feedback'
import { jumpTo, rememberPage } from '@/common/navigation'

/** A provider's URL, and the token that identifies the user there. */
export interface ProviderLink {
  url: string
  seq: string
}

/** Provider URLs aren't parsed or re-encoded, so that their own query and "#" stay intact. */
export const openProvider = ({ url, seq }: ProviderLink) => jumpTo(`${url}&seq=${seq}`, 5)

/** Requests the link to a provider, one request at a time. Resolves with undefined on failure, or if the user has left the page. */
export function useHandOver() {
  let asking = false

  return async <Data>(request: () => Call<Data>): Promise<Data | undefined> => {
    if (asking) return undefined
    asking = true
    showLoad()
    const isHere = rememberPage()
    const { reply } = await settled(request())
    asking = false
    return reply?.code === 200 && isHere() ? reply.data : undefined
  }
}
