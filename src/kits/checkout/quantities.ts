import type { CheckoutLine } from '@/kits/goods/checkoutLines'
import type { Checkout } from './checkout'
import type { QuotedGoods } from './quote'

interface Row extends QuotedGoods {
  goods_id: number | string
  /** Not every service tells it. */
  goods_sku_id?: number | string
}

/** Lets the user change how many of each line they order; the checkout's wish holds the lines, `rowsOf` finds them in its quote. */
export function useQuantities<Quote>(
  order: Pick<Checkout<Quote, { lines: readonly CheckoutLine[] }>, 'wish' | 'quote' | 'change'>, rowsOf: (quote: Quote) => Row[],
) {
  /** Rows often don't name their SKU, but come in the order of the lines. */
  function lineOf(row: Row): CheckoutLine | undefined {
    const same = (goods: { goods_id: number | string }) => String(goods.goods_id) === String(row.goods_id)
    const lines = order.wish.lines.filter(same)
    return lines.find(line => String(line.goods_sku_id) === String(row.goods_sku_id))
      ?? lines[rowsOf(order.quote!).filter(same).indexOf(row)]
  }

  return {
    numberOf: (row: Row): number => lineOf(row)?.number ?? Number(row.number),
    step(row: Row, step: 1 | -1) {
      const changed = lineOf(row)
      const lines = order.wish.lines.map(line => (line === changed ? { ...line, number: line.number + step } : line))
      order.change({ lines })
    },
  }
}
