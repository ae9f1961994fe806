import { settled, type Call } from '@/api'
import { showLoad } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import { usePage } from '@/stack/page'

/** A provider's page, and what it knows the user by. */
export interface ProviderLink {
  url: string
  seq: string
}

/** Addresses of providers go on as they came: their own query and "#" belong to them. */
export const openProvider = ({ url, seq }: ProviderLink) => jumpTo(`${url}&seq=${seq}`, 5)

/** Asks for what leads to a provider, one question at a time. Nothing comes back where nobody waits for it any more. */
export function useHandOver() {
  const page = usePage()
  let asking = false

  return async <Data>(request: () => Call<Data>): Promise<Data | undefined> => {
    if (asking) return undefined
    asking = true
    showLoad()
    const { reply } = await settled(request())
    asking = false
    return reply?.code === 200 && page.shown ? reply.data : undefined
  }
}
