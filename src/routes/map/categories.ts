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
