import { onBeforeUnmount, onMounted, ref, type ComponentPublicInstance, type Ref } from 'vue'

/** The least visible part that counts: an element that only touches the edge is out of view. A long marquee never shows much of itself. */
const least = 0.001

/** Whether an element is in the viewport. Animations pause while it isn't, since they take time from every frame. */
export function useOnScreen(part: Readonly<Ref<Element | ComponentPublicInstance | null>>): Readonly<Ref<boolean>> {
  const seen = ref(false)
  const watcher = new IntersectionObserver(moves => (seen.value = moves.at(-1)!.intersectionRatio >= least), { threshold: least })
  onMounted(() => {
    if (part.value) watcher.observe('$el' in part.value ? part.value.$el as Element : part.value)
  })
  onBeforeUnmount(() => watcher.disconnect())
  return seen
}
