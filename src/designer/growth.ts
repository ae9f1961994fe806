import { onScopeDispose, ref, watch, type Ref } from 'vue'

function scrollerOf(element: Element): Element | null {
  for (let box = element.parentElement; box; box = box.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(box).overflowY)) return box
  }
  return null
}

/**
 * How many parts of a long page are drawn: the top at once, then one after the other. While the reader scrolls that waits,
 * unless the end of what is drawn is within a screen. `end` stands there; `ready` tells whether all that were
 * allowed are drawn.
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
