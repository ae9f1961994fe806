import { ref, useTemplateRef } from 'vue'
import { onPageScroll } from '@/stack/page'

/**
 * Tabs that scroll to a page's sections and highlight the current one. The page provides the template refs `strip` and `sections`, and
 * calls `release` when the user scrolls by touch or wheel.
 */
export function useSectionTabs() {
  const strip = useTemplateRef<HTMLElement>('strip')
  const sections = useTemplateRef<HTMLElement[]>('sections')
  const current = ref(0)
  /** A tapped tab stays highlighted until the user scrolls, even if the page is too short to bring its section to the top. */
  let led = false
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Highlights the first section that has more than its last rows in view. */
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
