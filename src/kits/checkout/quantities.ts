import { watch } from 'vue'
import type { CheckoutLine } from '@/kits/goods/checkoutLines'
import type { Checkout } from './checkout'
import type { QuotedGoods } from './quote'

interface Row extends QuotedGoods {
  goods_id: number | string
  /** Not every service sends it. */
  goods_sku_id?: number | string
}

/** Maps each quote row, by `keyOf`, to the index of its line. */
type Pairs = Map<string, number>

/** Identifies a row from one quote to the next. */
function keyOf(row: Row, rows: Row[]): string {
  const alike = rows.filter(({ goods_id, sku_name }) => goods_id === row.goods_id && sku_name === row.sku_name)
  return `${row.goods_id}/${row.sku_name}/${alike.indexOf(row)}`
}

/** Rows seldom name their SKU and come in any order, so several options of one item are paired by the best evidence there is. */
function pair(rows: Row[], lines: readonly CheckoutLine[], before: Pairs): Pairs {
  const pairs: Pairs = new Map()
  const candidates = rows.flatMap(row => lines.flatMap((line, index) => {
    if (String(line.goods_id) !== String(row.goods_id)) return []
    const key = keyOf(row, rows)
    const evidence = [
      String(line.goods_sku_id) === String(row.goods_sku_id),
      Number(line.number) === Number(row.number),
      before.get(key) === index,
      Number(line.price) === Number(row.price),
    ]
    return { key, index, score: evidence.reduce((score, holds) => score * 2 + Number(holds), 0) }
  }))
  for (const { key, index } of candidates.sort((a, b) => b.score - a.score)) {
    if (!pairs.has(key) && ![...pairs.values()].includes(index)) pairs.set(key, index)
  }
  return pairs
}

/** Lets the user change each line's quantity. The checkout's wish holds the lines; `rowsOf` returns the quote's rows. */
export function useQuantities<Quote>(
  order: Pick<Checkout<Quote, { lines: readonly CheckoutLine[] }>, 'wish' | 'quoted' | 'quote' | 'change'>, rowsOf: (quote: Quote) => Row[],
) {
  let pairs: Pairs = new Map()
  /** Limits the corrections after one tap, so that an erratic quote can't cause endless requests. */
  let correctionsLeft = 0

  const indexOf = (row: Row) => pairs.get(keyOf(row, rowsOf(order.quote!))) ?? -1

  // Options with equal quantity and price can only be guessed. If the next quote shows that a tap changed the wrong line, the
  // quantities move to the right lines and are quoted again.
  watch(() => order.quote, quote => {
    if (!quote) return
    const before = pairs
    pairs = pair(rowsOf(quote), order.quoted.lines, before)
    const wished = order.wish.lines
    const lines = [...wished]
    for (const [key, index] of pairs) lines[index] = { ...wished[index]!, number: wished[before.get(key) ?? index]!.number }
    if (lines.some(({ number }, index) => number !== wished[index]!.number) && correctionsLeft-- > 0) order.change({ lines })
  }, { flush: 'sync' })

  /** The quoted quantity, which the backend may have limited; while a change is being quoted, the requested one. */
  function numberOf(row: Row): number {
    const [wished, quoted] = [order.wish, order.quoted].map(({ lines }) => lines[indexOf(row)]?.number)
    return Number(wished === quoted ? row.number : wished)
  }

  return {
    numberOf,
    step(row: Row, step: 1 | -1) {
      const { lines } = order.wish
      correctionsLeft = lines.length
      order.change({ lines: lines.map((line, index) => (index === indexOf(row) ? { ...line, number: numberOf(row) + step } : line)) })
    },
  }
}
