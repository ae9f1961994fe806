import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { hideLoad, showLoad, showToast } from '@/common/feedback'
import { askForLogin } from '@/common/navigation'
import { isLogin } from '@/common/session'

export interface SpecValue {
  /** 1 the first level, 2 the second. */
  level?: number | string
  /** The heading, such as "颜色". */
  spec_name: string
  spec_value: string
}

/** A combination of options as the mall sells it. */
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

/** What the sheet shows of a SKU, whichever service it comes from. */
export interface SkuContent {
  picture?: string
  /** Where each SKU has a name of its own. */
  title?: string
  price?: number | string
  points?: number | string
  stock: number | string
  /** Says what is chosen, where the options alone don't. */
  chosen?: string
  /** Its option on each level, the first level first. */
  values: readonly SpecValue[]
}

export const mallSku = ({ spec_img, price, points, stock, spec_values }: Omit<MallSku, 'level_buy_price'>): SkuContent => ({
  picture: spec_img, price, points, stock, values: [...spec_values].sort((a, b) => Number(a.level ?? 0) - Number(b.level ?? 0)),
})

/** One level of options, as goods name them that don't leave it to their SKUs. */
export interface SpecGroup {
  spec_name: string
  spec_values: readonly string[]
}

export interface OptionsSettings<Sku> {
  /** Which of a SKU's fields are what; else they are called as in the mall. */
  read?: (sku: Sku) => SkuContent
  /** With these every option stands there all the time. Else a level offers what goes with the levels above it. */
  groups?: () => readonly SpecGroup[] | undefined
  /** The first level stays in the order of the SKUs and has the pictures of the first ones; else sizes and numbers lead. */
  asListed?: boolean
  /** Where false, there is nothing to choose, and the only SKU is taken. */
  offered?: () => boolean
  /** The least and the most of one purchase, and the step between. */
  limits?: () => { least?: number | string; most?: number | string; step?: number | string }
}

interface Entry<Sku> extends SkuContent {
  sku: Sku
}

const tooMany = '超出最大库存'
const isWholeNumber = (text: string) => /^(0|[1-9]\d*)$/.test(text)
const isSoldOut = ({ stock }: SkuContent) => Number(stock) < 1

/** Sizes and other whole numbers first, in their own order. */
function numbersFirst<Found>(groups: [string, Found][]): [string, Found][] {
  const numbers = groups.filter(([text]) => isWholeNumber(text)).sort(([a], [b]) => Number(a) - Number(b))
  return [...numbers, ...groups.filter(([text]) => !isWholeNumber(text))]
}

/**
 * What the users of a goods page choose: one of its SKUs, and how many of it. `<OptionsSheet :options>` lets them.
 * The SKUs come by a request of their own (`useLoaded`) or with the goods (a computed list).
 *
 *     const options = useOptions(skus, { offered: () => goods.value?.is_multi_spec === 1 })
 *     const order = (sku: MallSku) => options.isEnough() && jumpTo(…)
 *     <MainButton @click="options.choose(order)">立即购买</MainButton>
 */
export function useOptions<Sku extends object = MallSku>(
  skus: { readonly value?: readonly Sku[]; readonly reason?: string; load?: () => Promise<void> },
  settings: OptionsSettings<Sku> = {},
) {
  const { read = mallSku as unknown as (sku: Sku) => SkuContent, groups, asListed, offered = () => true } = settings
  const entries = computed(() => skus.value?.map((sku): Entry<Sku> => ({ ...read(sku), sku })) ?? [])
  const picked = shallowRef<Sku>()
  const quantity = ref<number>()
  let take: (sku: Sku) => void = () => {}

  /** The SKUs that a tap on a level can lead to from this one, by their option there. */
  function groupsAt(depth: number, from?: Entry<Sku>): [string, Entry<Sku>[]][] {
    const found = new Map(groups?.()?.[depth]?.spec_values.map(text => [text, [] as Entry<Sku>[]]))
    for (const entry of entries.value) {
      const text = entry.values[depth]?.spec_value
      const kept = (at: number) => at < depth || (groups && at > depth)
      if (text === undefined || from?.values.some(({ spec_value }, at) => kept(at) && spec_value !== entry.values[at]?.spec_value)) continue
      found.set(text, [...found.get(text) ?? [], entry])
    }
    return depth || asListed || groups ? [...found] : numbersFirst([...found])
  }

  function firstOffered(): Entry<Sku> | undefined {
    const first = groups?.()?.map(({ spec_values }) => spec_values[0])
    const found = first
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
        // Of two that read alike the later one counts.
        const next = groups ? found.at(-1) : found[0]
        if (next) picked.value = next.sku
        else showToast('未找到此规格商品')
      },
    })),
  })) ?? [])

  const range = computed(() => {
    const { least, most, step } = settings.limits?.() ?? {}
    const [from, by] = [Number(least) || 1, Number(step) || 1]
    // The last step may not reach the very most.
    return { least: from, step: by, most: from + Math.floor(((Number(most) || 9999) - from) / by) * by }
  })

  const options = shallowReactive({
    get levels() {
      return levels.value
    },
    get range() {
      return range.value
    },
    /** The chosen one as the sheet shows it, and as its service tells it. */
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

    /** The sheet is open, and what its button says. */
    shown: false,
    button: '',

    /**
     * Lets the user choose, and hands what they have chosen to `then`. Who taps before the SKUs are there waits for
     * them; where their reply was lost, they are asked for again. `guests` needn't be logged in yet, or not
     * before they confirm what they have looked at.
     */
    async choose(then: (sku: Sku) => void, { button = '确定', guests = false as boolean | 'look' } = {}) {
      if (!guests && !isLogin()) return askForLogin()
      if (!skus.value) {
        showLoad()
        await skus.load?.()
        hideLoad()
        if (!skus.value) return showToast(skus.reason || '网络状态不好~')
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
    /** Whether there is as much as the user wants; else they are told. */
    isEnough() {
      const enough = Number(chosen.value?.stock) >= options.quantity
      if (!enough) showToast(tooMany)
      return enough
    },
    /** Back to the option that stood there first. */
    reset: () => void (picked.value = undefined),
  })
  return options
}

export type Options<Sku extends object = MallSku> = ReturnType<typeof useOptions<Sku>>
