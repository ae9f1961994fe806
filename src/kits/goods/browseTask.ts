import { ref } from 'vue'
import { get, settled } from '@/api'
import { reasonOf, showToast } from '@/common/feedback'
import { storage } from '@/phone/storage'
import { usePage } from '@/stack/page'
import { renewAfter } from '@/stack/stack'

/** The reward task of browsing a page for some seconds. The countdown continues after the user leaves the page. */
export function useBrowseTask(type_key: 'goods_browse' | 'goods_detail_browse', tick: number) {
  const page = usePage()
  const counttime = ref(0)

  function startBrowseTask() {
    counttime.value = Number(storage.get('countdown')) || 0
    if (!counttime.value) return
    const timer = setInterval(() => {
      if (--counttime.value >= 1) return
      clearInterval(timer)
      counttime.value = 0
      storage.remove('countdown')
      void report()
    }, tick)
  }

  /** Retries until there is a response: the user has spent the time, and may have left the page. */
  async function report() {
    const { reply, how } = await settled(get('postUs_signBrowsingPage', { type: '1', type_key }, { warning: false }))
    if (how === 'failed') setTimeout(() => void report(), 3000)
    else if (reply?.code === 200) renewAfter(page)
    else if (reply) showToast(reasonOf(reply))
  }

  return { counttime, startBrowseTask }
}
