import { computed, ref, shallowReactive, toValue, type MaybeRefOrGetter } from 'vue'

/** Something to sort by. Its arrows tell which ways it can sort or, once chosen, which way it does. */
export interface SortColumn {
  name: string
  chosen: boolean
  arrows?: 'up' | 'down' | 'both'
}

/** A column, and what the backend is told for its first way and, where it has one, for the other. */
export type SortItem<Order> = readonly [name: string, first: Order, other?: Order]

/** For services that take a field and a direction: both ways of each, upwards first. */
export const upwardsFirst = (items: readonly (readonly [name: string, field: string])[]): SortItem<{ field: string; type: string }>[] =>
  items.map(([name, field]) => [name, { field, type: 'asc' }, { field, type: 'desc' }])

/**
 * What a list is sorted by: `order` goes with its request, and `<SortedGoods :sorting>` lets the user change it. A tap
 * on the chosen column turns it round.
 */
export function useSorting<Order>(items: MaybeRefOrGetter<readonly SortItem<Order>[]>, { first = 'up', change }: {
  /** Which way the first way of all columns goes. */
  first?: 'up' | 'down'
  /** Asks for the list again. */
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
    /** Back to the first column, for a list of something else. */
    reset() {
      current.value = 0
      turned.value = false
    },
  })
}

export type Sorting = Pick<ReturnType<typeof useSorting>, 'columns' | 'choose'>
