/*
 * Turns a fixed table of requests into full after-sales records by pairing each with the order at
 * the same position. The refund comes from paidFor, so it reflects the order's discounts and
 * leaves out delivery. The history is rebuilt from the table's steps and dated backwards from the
 * current minute.
 */
import type { AfterSales, Protection } from '../afterSales'
import { paidFor } from '../pricing'
import { minute } from '../times'
import type { Order } from './sales'

const day = 24 * 60 * minute

/** After-sales requests for the first five orders, each in a different status. */
const records: (Pick<Protection, 'protect_status' | 'protect_type' | 'refund_reason'> & { reject_reason?: string; steps: string[] })[] = [
  { protect_status: 5, protect_type: 2, refund_reason: '协商一致退款', steps: ['商家同意退款申请', '退款成功'] },
  {
    protect_status: 6, protect_type: 3, refund_reason: '与描述不符', reject_reason: '商品与页面描述一致，请补充照片后再次申请',
    steps: ['商家拒绝退款：商品与页面描述一致，请补充照片后再次申请'],
  },
  { protect_status: 2, protect_type: 3, refund_reason: '尺码不合适', steps: ['商家同意退款申请'] },
  { protect_status: 3, protect_type: 3, refund_reason: '七天无理由退货', steps: ['商家同意退款申请', '买家已回寄商品，中通快递 75400123456789'] },
  { protect_status: 1, protect_type: 2, refund_reason: '质量问题', steps: [] },
]

export function seedAfterSales(orders: readonly Order[]): AfterSales {
  const now = Math.floor(Date.now() / minute) * minute // Rounded, so that two instances get the same data.
  return {
    limits: { 1: 2 * day, 2: 7 * day, 3: 10 * day },
    pace: 2 * minute,
    records: records.map(({ steps, reject_reason = '', ...own }, index) => {
      // There must be at least as many orders as records, each with a line; only the first line is
      // refunded.
      const order = orders[index]!
      const [line] = order.lines
      // paidFor looks the line up by identity, so pass the order's own object, not a copy.
      const { money, points } = paidFor(order, line!)
      const told = [`买家发起退款申请，原因：${own.refund_reason}`, ...steps]
      // Steps are half a day apart and the last is now: three entries fall 24, 12 and 0 hours ago.
      return {
        ...own, protection_number: `R${order.created_at}`, order, lines: [line!], order_status: 3, refund_detail: '', refund_images: '',
        refund_amount: money, refund_points: points, reject_reason,
        operate_record: told.map((detail, step) => ({ detail, at: now - (told.length - 1 - step) * day / 2 })),
      }
    }),
  }
}
