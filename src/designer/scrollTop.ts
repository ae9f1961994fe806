import { onScopeDispose, ref, type Ref } from 'vue'
import { onPageScroll } from '@/stack/page'

/** How far the page is scrolled, for heads that change on the way: five times a second is enough for them. */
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
