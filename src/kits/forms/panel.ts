import { computed, reactive, shallowRef } from 'vue'
import { onPageBack } from '@/stack/page'

/**
 * A sheet or card that asks the user for something. `ask` shows it, and resolves with what it passes to `answer`, or with undefined if the
 * user closes it or goes back.
 *
 *     const keypad = usePanel<string>()
 *     <KPassword :show="keypad.shown" @close="keypad.answer()" @confirm="keypad.answer" />
 */
export function usePanel<Answer = true>() {
  const asked = shallowRef<(answer?: Answer) => void>()

  function answer(given?: Answer) {
    asked.value?.(given)
    asked.value = undefined
  }

  onPageBack(() => {
    if (!asked.value) return
    answer()
    return true
  })

  return reactive({
    shown: computed({ get: () => Boolean(asked.value), set: shows => shows || answer() }),
    ask: () => new Promise<Answer | undefined>(resolve => (asked.value = resolve)),
    answer,
  })
}
