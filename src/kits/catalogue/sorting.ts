import { computed, ref, shallowReactive, toValue, type MaybeRefOrGetter } from 'vue'

/** A sort criterion. The arrows show the available directions or, once it is selected, the current one. */
export interface SortColumn {
  name: string
  chosen: boolean
  arrows?: 'up' | 'down' | 'both'
}

/** A column's name and the request values for its first direction and, if it has one, the reverse direction. */
export type SortItem<Order> = readonly [name: string, first: Order, other?: Order]

/** For services that take a field and a direction: both directions for each field, ascending first. */
export const upwardsFirst = (items: readonly (readonly [name: string, field: string])[]): SortItem<{ field: string; type: string }>[] =>
  items.map(([name, field]) => [name, { field, type: 'asc' }, { field, type: 'desc' }])

/**
 * A list's sort state: send `order` with the request, and `<SortedGoods :sorting>` lets the user change it. A tap on the selected column
 * reverses the direction.
 */
export function useSorting<Order>(items: MaybeRefOrGetter<readonly SortItem<Order>[]>, { first = 'up', change }: {
  /** The initial direction of every column. */
  first?: 'up' | 'down'
  /** Reloads the list. */
  change: () => void
}) {
  const current = ref(0)
  const turned = ref(false)
  const other = first === 'up' ? 'down' : 'up'
  const columns = computed(() => toValue(items).map(([name, , second], index): SortColumn => {
    const chosen = index === current.value
    return { name, chosen, arrows: second === undefined ? undefined : !chosen ? 'both' : turned.value ? other : first }
  }))

  return shallowReactive({
    get columns() {
      return columns.value
    },
    get order(): Order {
      const [, own, second] = toValue(items)[current.value]!
      return turned.value ? second! : own
    },
    choose(index: number) {
      turned.value = index === current.value && !turned.value && toValue(items)[index]![2] !== undefined
      current.value = index
      change()
    },
    /** Selects the first column again, for when the list's subject changes. */
    reset() {
      current.value = 0
      turned.value = false
    },
  })
}

export type Sorting = Pick<ReturnType<typeof useSorting>, 'columns' | 'choose'>
