import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { hideLoad, showLoad, showToast } from '@/common/feedback'
import { askForLogin } from '@/common/navigation'
import { isLogin } from '@/common/session'
import { known } from '@/common/utils'

export interface SpecValue {
  /** 1 for the first level, 2 for the second. */
  level?: number | string
  /** The heading, such as "颜色". */
  spec_name: string
  spec_value: string
}

/** An option with its heading: "颜色:白". */
export const specText = ({ spec_name, spec_value }: SpecValue, colon = ':') =>
  known`${spec_value}` && `${spec_name ? spec_name + colon : ''}${spec_value}`

/** A SKU in the mall's format. */
export interface MallSku {
  id: number | string
  spec_img?: string
  spec_values: readonly SpecValue[]
  price: string
  line_price: string
  level_buy_price: string
  weight: number | string
  stock: number | string
  points: number | string
}

/** The data that the sheet shows for a SKU of any service. */
export interface SkuContent {
  picture?: string
  /** Set if each SKU has its own name. */
  title?: string
  price?: number | string
  points?: number | string
  stock: number | string
  /** Describes the selection if the option values aren't enough. */
  chosen?: string
  /** The SKU's option on each level, in order of level. */
  values: readonly SpecValue[]
}

const mallSku = ({ spec_img, price, points, stock, spec_values }: Omit<MallSku, 'level_buy_price'>): SkuContent => ({
  picture: spec_img, price, points, stock, values: [...spec_values].sort((a, b) => Number(a.level ?? 0) - Number(b.level ?? 0)),
})

/** One level of options, for goods that list their options separately from their SKUs. */
export interface SpecGroup {
  spec_name: string
  spec_values: readonly string[]
}

export interface OptionsSettings<Sku> {
  /** Maps a SKU's fields; defaults to the mall's field names. */
  read?: (sku: Sku) => SkuContent
  /**
   * With groups, all options are always shown. One that doesn't go with the others is refused; it changes them only for a SKU that can't be
   * reached by changing one option at a time. Otherwise a level shows only those that match the levels above it.
   */
  groups?: () => readonly SpecGroup[] | undefined
  /** Keeps the first level in SKU order, with the picture of each option's first SKU. By default sizes and numbers come first. */
  asListed?: boolean
  /** If it returns false, the sheet is skipped and the only SKU is used. */
  offered?: () => boolean
  /** The minimum and maximum quantity per purchase, and the step. */
  limits?: () => { least?: number | string; most?: number | string; step?: number | string }
}

interface Entry<Sku> extends SkuContent {
  sku: Sku
}

const tooMany = '超出最大库存'
const isWholeNumber = (text: string) => /^(0|[1-9]\d*)$/.test(text)
const isSoldOut = ({ stock }: SkuContent) => Number(stock) < 1
/** On how many levels two SKUs have the same option. */
const inCommon = (one: SkuContent, other: SkuContent) =>
  one.values.filter(({ spec_value }, at) => spec_value === other.values[at]?.spec_value).length

/** Sorts sizes and other whole numbers to the front, ascending. */
function numbersFirst<Found>(groups: [string, Found][]): [string, Found][] {
  const numbers = groups.filter(([text]) => isWholeNumber(text)).sort(([a], [b]) => Number(a) - Number(b))
  return [...numbers, ...groups.filter(([text]) => !isWholeNumber(text))]
}

/**
 * The selection on a goods page: a SKU and a quantity. `<OptionsSheet :options>` renders it. The SKUs come from their own request
 * (`useLoaded`) or with the goods (a computed list).
 *
 *     const options = useOptions(skus, { offered: () => goods.value?.is_multi_spec === 1 })
 *     const order = (sku: MallSku) => options.isEnough() && jumpTo(…)
 *     <MainButton @click="options.choose(order)">立即购买</MainButton>
 */
export function useOptions<Sku extends object = MallSku>(
  skus: { readonly value?: readonly Sku[]; readonly error?: string; load?: () => Promise<void> },
  settings: OptionsSettings<Sku> = {},
) {
  const { read = mallSku as unknown as (sku: Sku) => SkuContent, groups, asListed, offered = () => true } = settings
  const entries = computed(() => skus.value?.map((sku): Entry<Sku> => ({ ...read(sku), sku })) ?? [])
  const picked = shallowRef<Sku>()
  const quantity = ref<number>()
  let take: (sku: Sku) => void = () => {}

  /** The SKUs that the user reaches from the selected one by changing one option at a time, without passing a sold-out SKU. */
  const near = computed(() => {
    const found = new Set(chosen.value && [chosen.value])
    const others = new Set(entries.value)
    // Some suppliers report no stock per SKU: then none counts as sold out.
    const isStockKnown = !entries.value.every(isSoldOut)
    // The loop also visits what it adds.
    for (const from of found) {
      if (from !== chosen.value && isStockKnown && isSoldOut(from)) continue
      for (const entry of others) {
        if (inCommon(from, entry) < from.values.length - 1) continue
        others.delete(entry)
        found.add(entry)
      }
    }
    return found
  })

  /**
   * For an option that no SKU combines with the others in `from`: the SKU that keeps the most of them, unless it is `near`. Of two that
   * keep as many, it is the one that isn't. A sold-out SKU counts only if the option is sold out everywhere.
   */
  function nearest(depth: number, text: string, from: Entry<Sku>): Entry<Sku>[] {
    const fitting = entries.value.filter(({ values }) => values[depth]?.spec_value === text)
    const isGone = fitting.every(isSoldOut)
    return fitting
      .filter(entry => isSoldOut(entry) === isGone)
      .sort((a, b) => inCommon(a, from) - inCommon(b, from) || Number(near.value.has(b)) - Number(near.value.has(a)))
      .slice(-1)
      .filter(entry => !near.value.has(entry))
  }

  /** The SKUs reachable from `from` by a tap on level `depth`, grouped by their option on that level. */
  function groupsAt(depth: number, from?: Entry<Sku>): [string, Entry<Sku>[]][] {
    const found = new Map(groups?.()?.[depth]?.spec_values.map(text => [text, [] as Entry<Sku>[]]))
    for (const entry of entries.value) {
      const text = entry.values[depth]?.spec_value
      const kept = (at: number) => at < depth || (groups && at > depth)
      if (text === undefined || from?.values.some(({ spec_value }, at) => kept(at) && spec_value !== entry.values[at]?.spec_value)) continue
      found.set(text, [...found.get(text) ?? [], entry])
    }
    for (const [text, fitting] of found) if (from && !fitting.length) found.set(text, nearest(depth, text, from))
    return depth || asListed || groups ? [...found] : numbersFirst([...found])
  }

  function firstOffered(): Entry<Sku> | undefined {
    const first = groups?.()?.map(({ spec_values }) => spec_values[0])
    const found = first?.length
      ? entries.value.filter(({ values }) => values.every(({ spec_value }, at) => spec_value === first[at])).at(-1)
      : groupsAt(0)[0]?.[1][0]
    return found ?? entries.value[0]
  }

  const chosen = computed(() => entries.value.find(({ sku }) => sku === picked.value) ?? firstOffered())

  const levels = computed(() => chosen.value?.values.map(({ spec_name, spec_value }, depth) => ({
    spec_name,
    options: groupsAt(depth, chosen.value).map(([text, found]) => ({
      text,
      picture: depth || groups ? undefined : found.at(asListed ? 0 : -1)?.picture,
      chosen: text === spec_value,
      soldOut: found.every(isSoldOut),
      choose() {
        // Of two SKUs with the same options, the later one wins.
        const next = groups ? found.at(-1) : found[0]
        if (next) picked.value = next.sku
        else showToast('未找到此规格商品')
      },
    })),
  })) ?? [])

  const range = computed(() => {
    const { least, most, step } = settings.limits?.() ?? {}
    const [from, by] = [Number(least) || 1, Number(step) || 1]
    // Rounds the maximum down to a whole step.
    return { least: from, step: by, most: from + Math.floor(((Number(most) || 9999) - from) / by) * by }
  })

  const options = shallowReactive({
    get levels() {
      return levels.value
    },
    get range() {
      return range.value
    },
    /** The selected SKU: `content` as the sheet shows it, `sku` as the backend sent it. */
    get content(): SkuContent | undefined {
      return chosen.value
    },
    get sku(): Sku | undefined {
      return chosen.value?.sku
    },
    get quantity(): number {
      return quantity.value ?? range.value.least
    },
    set quantity(number) {
      quantity.value = number
    },

    /** Whether the sheet is open, and its button's label. */
    shown: false,
    button: '',

    /**
     * Lets the user choose, and passes the SKU to `then`. If the SKUs haven't arrived, it waits for them, and requests them again if the
     * response was lost. With `guests: true` no login is needed; with 'look', only on confirming.
     */
    async choose(then: (sku: Sku) => void, { button = '确定', guests = false as boolean | 'look' } = {}) {
      if (!guests && !isLogin()) return askForLogin()
      if (!skus.value) {
        showLoad()
        await skus.load?.()
        hideLoad()
        if (!skus.value) return showToast(skus.error ?? '')
      }
      take = sku => (guests === 'look' && !isLogin() ? askForLogin() : then(sku))
      options.button = button
      if (offered()) options.shown = true
      else if (entries.value.length === 1) take(entries.value[0]!.sku)
      else showToast(tooMany)
    },
    confirm() {
      if (chosen.value) take(chosen.value.sku)
      else showToast(tooMany)
    },
    /** Whether the stock covers the quantity; shows a toast if not. */
    isEnough() {
      const enough = Number(chosen.value?.stock) >= options.quantity
      if (!enough) showToast(tooMany)
      return enough
    },
    /** Restores the initial selection. */
    reset: () => void (picked.value = undefined),
  })
  return options
}

export type Options<Sku extends object = MallSku> = ReturnType<typeof useOptions<Sku>>
