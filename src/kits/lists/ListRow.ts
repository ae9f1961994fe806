import { defineComponent, h, onErrorCaptured, ref, watch, type FunctionalComponent, type SlotsType } from 'vue'
import { isRenderError } from '@/stack/renderErrors'

/** A component of its own, because Vue reports errors only to the ancestors of the one that threw. */
const Content: FunctionalComponent = (_, { slots }) => slots.default?.()

/**
 * A row of backend data, for lists without `LongList`. If it can't be rendered, it is left out, and the rest of the list stays:
 *
 *     <ListRow v-for="[key, comment] in keyed(comments.rows, 'id')" :key :of="comment"><li>…</li></ListRow>
 */
export default defineComponent((props: { of: unknown }, { slots }) => {
  const failed = ref(false)
  watch(() => props.of, () => (failed.value = false))
  onErrorCaptured((error, _component, origin) => {
    if (!isRenderError(origin)) return true
    console.error(error)
    failed.value = true
    return false
  })
  return () => (failed.value ? undefined : h(Content, null, slots))
}, { props: { of: { type: null, required: true } }, slots: Object as SlotsType<{ default: void }> })
