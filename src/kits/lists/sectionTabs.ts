import { ref, useTemplateRef } from 'vue'
import { onPageScroll } from '@/stack/page'

/**
 * Tabs that lead to the sections of a page, and mark the one that is read. The page names its `strip` and its `sections` by these
 * refs, and calls `release` when a finger or a wheel moves it.
 */
export function useSectionTabs() {
  const strip = useTemplateRef<HTMLElement>('strip')
  const sections = useTemplateRef<HTMLElement[]>('sections')
  const current = ref(0)
  /** Where a tap leads stays marked until the reader scrolls on, though the page may end before it. */
  let led = false
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Marks the first section of which there is more in sight than its last rows. */
  function follow() {
    timer = undefined
    const top = strip.value?.getBoundingClientRect().bottom
    if (led || top === undefined) return
    const index = sections.value?.findIndex(section => section.getBoundingClientRect().bottom >= top + 130) ?? -1
    if (index >= 0) current.value = index
  }
  onPageScroll(() => void (timer ??= setTimeout(follow, 200)))

  return {
    current,
    open(index: number) {
      led = true
      current.value = index
      sections.value?.[index]?.scrollIntoView({ behavior: 'smooth' })
    },
    release: () => void (led = false),
  }
}
