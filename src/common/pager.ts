import { nextTick, onMounted, ref, type Ref } from 'vue'

/**
 * Pages side by side that the user swipes, or chooses by their tabs. `pager` is the element that scrolls; it listens
 * with `follow` to its scrolling and with `release` to touches.
 */
export function usePager(pager: Readonly<Ref<HTMLElement | null>>, first: number, arrived: (index: number) => void) {
  const current = ref(first)
  /** Where a tap leads, until the pager has got there: on the way it passes others. */
  let heading: number | undefined

  function arrive(index: number) {
    if (index === current.value) return
    current.value = index
    arrived(index)
  }

  function choose(index: number) {
    const box = pager.value!
    heading = index
    arrive(index)
    const near = Math.abs(box.scrollLeft / box.clientWidth - index) < 1.5
    void nextTick(() => box.scrollTo({ left: index * box.clientWidth, behavior: near ? 'smooth' : 'instant' }))
  }

  function follow() {
    const { scrollLeft, clientWidth } = pager.value!
    const index = Math.round(scrollLeft / clientWidth)
    if (heading === undefined) arrive(index)
    else if (index === heading) heading = undefined
  }

  const release = () => void (heading = undefined)

  onMounted(() => {
    if (first) pager.value!.scrollLeft = first * pager.value!.clientWidth
  })
  return { current, choose, follow, release }
}
