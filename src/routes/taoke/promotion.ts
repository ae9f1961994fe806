import { ref, shallowRef } from 'vue'
import type { Call } from '@/api'
import { showToast } from '@/common/feedback'
import { useWriteLock } from '@/common/writeLock'
import { usePage } from '@/stack/page'

/** The user's affiliate link to some goods and, for Taobao, the share code that its app recognises. */
export interface PromotionLink {
  short_url: string
  tbk_pwd?: string
}

/** Requests the user's affiliate link for buying or sharing, one request at a time. */
export function usePromotion<Data>(request: () => Call<Data>, read: (data: Data) => PromotionLink, open: (link: string) => void) {
  const page = usePage()
  const lock = useWriteLock()
  const purpose = ref<'buy' | 'share'>()
  const link = shallowRef<PromotionLink>()
  const shown = ref(false)
  /** The link that was opened to buy. It serves the whole visit: the points for a coupon are paid once. */
  const bought = ref('')

  async function take(next: 'buy' | 'share', missing: string) {
    const call = lock.send(() => {
      purpose.value = next
      return request()
    })
    const reply = await call
    if (reply?.code !== 200 || page.closed) return
    const taken = read(reply.data)
    if (!taken.short_url) return showToast(missing)
    if (next === 'buy') return open(bought.value = taken.short_url)
    link.value = taken
    shown.value = true
  }

  return {
    link,
    shown,
    isBusy: (with_: 'buy' | 'share') => lock.locked && purpose.value === with_,
    bought,
    buy: () => (bought.value ? open(bought.value) : void take('buy', '转链错误，请联系客服！')),
    share: (missing = '转链错误...') => void take('share', missing),
  }
}
