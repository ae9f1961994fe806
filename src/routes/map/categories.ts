import { post } from '@/api'
import { useFigures } from '@/common/loaded'

/** What posts are sorted by. */
export interface Category {
  id: Id
  name: string
  image?: string
}

export const useCategories = () =>
  useFigures(options => post<{ list: Category[] }>('postMa_CategoryList', undefined, options), ({ list }) => list, { once: true })
