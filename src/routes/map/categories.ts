import { computed, reactive, ref } from 'vue'
import { post } from '@/api'
import { useFigures } from '@/common/loaded'

/** A post category. */
export interface Category {
  id: Id
  name: string
  image?: string
}

export const useCategories = () =>
  useFigures(options => post<{ list: Category[] }>('postMa_CategoryList', undefined, options), ({ list }) => list, { once: true })

/** The category of a new post: the first one until the user picks another, and "" only if the operator has none. */
export function useCategory() {
  const all = useCategories()
  const picked = ref<Id>()
  return reactive({
    all,
    id: computed({ get: (): Id => picked.value ?? all.value?.[0]?.id ?? '', set: id => void (picked.value = id) }),
  })
}
