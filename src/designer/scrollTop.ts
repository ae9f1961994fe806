import { onScopeDispose, ref, type Ref } from 'vue'
import { onPageScroll } from '@/stack/page'

/** The page's scroll position, throttled to five updates a second: enough for headers that change on scroll. */
export function useScrollTop(): Readonly<Ref<number>> {
  const shown = ref(0)
  let latest = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  onPageScroll(top => {
    latest = top
    timer ??= setTimeout(() => {
      timer = undefined
      shown.value = latest
    }, 200)
  })
  onScopeDispose(() => clearTimeout(timer))
  return shown
}
