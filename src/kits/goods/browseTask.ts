import { ref } from 'vue'
import { get } from '@/api'
import { storage } from '@/phone/storage'

/** The reward task of browsing a page for some seconds. The countdown continues after the user leaves the page. */
export function useBrowseTask(type_key: 'goods_browse' | 'goods_detail_browse', tick: number) {
  const counttime = ref(0)

  function startBrowseTask() {
    counttime.value = Number(storage.get('countdown')) || 0
    if (!counttime.value) return
    const timer = setInterval(() => {
      if (--counttime.value >= 1) return
      clearInterval(timer)
      counttime.value = 0
      storage.remove('countdown')
      void get('postUs_signBrowsingPage', { type: '1', type_key })
    }, tick)
  }
  return { counttime, startBrowseTask }
}
