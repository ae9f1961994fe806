import { h, ref } from 'vue'
import { ask } from '@/common/feedback'
import QuestionField from './QuestionField.vue'

/** Asks for a short text, which may come back empty; nothing comes back from who thought better of it. */
export async function askText(placeholder: string, { text = '', maxlength }: { text?: string; maxlength?: number } = {}) {
  const typed = ref(text)
  const body = () => h(QuestionField, {
    placeholder, maxlength, 'aria-label': placeholder,
    modelValue: typed.value, 'onUpdate:modelValue': (value: string) => void (typed.value = value),
  })
  return await ask('', { body }) ? typed.value.trim() : undefined
}
