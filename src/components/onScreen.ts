import { onBeforeUnmount, onMounted, ref, type ComponentPublicInstance, type Ref } from 'vue'

/** Whether a part of the page can be seen. What moves by itself rests while it can't, since it costs every other frame. */
export function useOnScreen(part: Readonly<Ref<Element | ComponentPublicInstance | null>>): Readonly<Ref<boolean>> {
  const seen = ref(false)
  const watcher = new IntersectionObserver(moves => (seen.value = moves.at(-1)!.isIntersecting))
  onMounted(() => {
    if (part.value) watcher.observe('$el' in part.value ? part.value.$el as Element : part.value)
  })
  onBeforeUnmount(() => watcher.disconnect())
  return seen
}
