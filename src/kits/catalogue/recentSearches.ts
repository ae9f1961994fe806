import { get } from '@/api'
import { showToast, textOf } from '@/common/feedback'
import { useLoaded, type Loaded } from '@/common/loaded'

/** The user's search history at one service. */
export interface RecentSearches {
  words: Loaded<string[]>
  /** Clears the history. Resolves to true on success. */
  forget: () => Promise<boolean>
}

export const useMallSearches = (): RecentSearches => ({
  words: useLoaded(
    options => get<{ keyword: string }[] | null>('getSea_newgetRecord', {}, options), list => [...new Set(list?.map(each => each.keyword))],
  ),
  async forget() {
    const reply = await get('getSea_newdelRecord')
    showToast(textOf(reply))
    return reply.code === 200
  },
})
