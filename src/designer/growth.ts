import { onScopeDispose, ref, watch, type Ref } from 'vue'

function scrollerOf(element: Element): Element | null {
  for (let box = element.parentElement; box; box = box.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(box).overflowY)) return box
  }
  return null
}

/**
 * Renders a long page progressively. Returns how many parts to render: the first few at once, then one at a time. It pauses while the user
 * scrolls, unless the end of the rendered parts is within one screen. `end` is an element at that end; `ready` tells whether all parts
 * allowed so far are rendered.
 */
export function useGrowth(total: number, end: Readonly<Ref<HTMLElement | null>>, ready: () => boolean): Readonly<Ref<number>> {
  const count = ref(Math.min(8, total))
  const stops: (() => void)[] = []
  const stop = () => stops.forEach(each => each())

  watch(end, element => {
    if (!element || stops.length) return
    const scroller = scrollerOf(element)
    let near = true
    let scrolled = 0

    const watcher = new IntersectionObserver(moves => (near = moves.at(-1)!.isIntersecting), { root: scroller, rootMargin: '100% 0px' })
    watcher.observe(element)
    const onScroll = () => (scrolled = performance.now())
    scroller?.addEventListener('scroll', onScroll, { passive: true })
    const timer = setInterval(() => {
      if (count.value >= total) stop()
      else if (ready() && (near || performance.now() - scrolled > 300)) count.value++
    }, 16)
    stops.push(() => watcher.disconnect(), () => scroller?.removeEventListener('scroll', onScroll), () => clearInterval(timer))
  })
  onScopeDispose(stop)
  return count
}
