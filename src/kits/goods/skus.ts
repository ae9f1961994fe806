import { shallowReactive } from 'vue'

export interface SpecValue {
  /** 1 the first level, 2 the second. */
  level?: number | string
  /** The heading, such as "颜色". */
  spec_name: string
  spec_value: string
}

/** What every service tells of a combination of options. */
export interface Sku {
  spec_img?: string
  spec_values: readonly SpecValue[]
}

/** A combination of options as the mall sells it. */
export interface MallSku extends Sku {
  id: number | string
  price: string
  line_price: string
  level_buy_price: string
  weight: number | string
  stock: number | string
  points: number | string
}

/** The SKUs that share their first choice. That choice is taken out of their `spec_values`. */
export interface SpecGroup<S extends Sku = MallSku> {
  spec_name: string
  spec_value: string
  spec_img?: string
  u_level: 1 | 2
  childSku: S[]
}

export interface Grouping {
  /** Groups by the last value of each SKU, whatever its level. */
  byLast?: boolean
  /** Groups stay in the order of the list, and show what the first SKU of each says; else see `handleSku`. */
  firstWins?: boolean
}

const isWholeNumber = (text: string) => /^(0|[1-9]\d*)$/.test(text)

/**
 * Groups SKUs by their first choice. Picture and level of a group are those of its last SKU; sizes and other
 * whole numbers lead, in their own order.
 */
export function handleSku<S extends Sku>(skus: readonly S[], { byLast, firstWins }: Grouping = {}): SpecGroup<S>[] {
  const groups = new Map<string, SpecGroup<S>>()
  for (const sku of skus) {
    const first = byLast ? sku.spec_values.at(-1) : sku.spec_values.find(({ level }) => Number(level) === 1)
    if (!first) continue
    const known = groups.get(first.spec_value)
    const childSku = known?.childSku ?? []
    // Only this very value goes: the second level may offer the same word.
    childSku.push({ ...sku, spec_values: sku.spec_values.filter(value => value !== first) })
    if (known && firstWins) continue
    const { spec_name, spec_value } = first
    groups.set(spec_value, { spec_name, spec_value, spec_img: sku.spec_img, u_level: sku.spec_values.length > 1 ? 2 : 1, childSku })
  }
  const all = [...groups.values()]
  if (firstWins) return all
  const numbers = all.filter(({ spec_value }) => isWholeNumber(spec_value)).sort((a, b) => Number(a.spec_value) - Number(b.spec_value))
  return [...numbers, ...all.filter(group => !numbers.includes(group))]
}

/** What the users of a goods page choose: one of its SKUs, and how many of it. `<SpecSheet>` lets them. */
export function useSkuChoice<S extends Sku = MallSku>(grouping?: Grouping) {
  return shallowReactive({
    skuList: [] as SpecGroup<S>[],
    activeSkuIndex: 0,
    activeChildSkuIndex: 0,
    quantity: 1,
    minQuantity: 1,
    maxQuantity: 9999,

    get group(): SpecGroup<S> | undefined {
      return this.skuList[this.activeSkuIndex]
    },
    get sku(): S | undefined {
      return this.group?.childSku[this.activeChildSkuIndex]
    },

    offer(skus: readonly S[]) {
      this.skuList = handleSku(skus, grouping)
      this.chooseGroup(0)
    },
    chooseGroup(index: number) {
      this.activeSkuIndex = index
      this.activeChildSkuIndex = 0
    },
    /** The least and the most of one purchase; it starts with the least. */
    limit(least: number, most: number) {
      this.quantity = this.minQuantity = least
      this.maxQuantity = most
    },
  })
}

export type SkuChoice<S extends Sku = MallSku> = ReturnType<typeof useSkuChoice<S>>
