import type { Books } from './books'
import { leaveGroup } from './buyingGroups'
import { yuan } from './money'
import { payBack } from './payments'
import { paidFor } from './pricing'
import type { Line, Order } from './seed/sales'

/** An after-sales request. It covers the whole order before shipping, one order line after. */
export interface Protection {
  protection_number: string
  order: Order
  lines: Line[]
  /** The order's status when the request was made. */
  order_status: number
  /** 2 refund only, 3 return and refund. */
  protect_type: 2 | 3
  /** 0 withdrawn, 1 merchant reviewing, 2 awaiting return, 3 return in transit, 4 refund in progress, 5 refunded, 6 rejected. */
  protect_status: 0 | 1 | 2 | 3 | 4 | 5 | 6
  refund_reason: string
  refund_detail: string
  refund_images: string
  /** In cents. `refund_points` holds the points paid on top. */
  refund_amount: number
  refund_points: number
  reject_reason: string
  /** The return shipment. */
  shipment?: { company: string; express_no: string; return_desc: string; return_images: string }
  operate_record: { detail: string; at: number }[]
  /** The user deleted it from their list. */
  deleted?: boolean
}

export interface AfterSales {
  records: Protection[]
  /** Timeout per status in ms, after which the request advances automatically. */
  limits: Record<1 | 2 | 3, number>
  /** Simulated processing time of merchants and banks, in ms. */
  pace: number
}

/** Refund reasons by `protect_type`. */
export const refundReasons = {
  2: ['不想要了', '拍错或多拍', '商家缺货', '地址填写错误', '协商一致退款', '其他原因'],
  3: ['七天无理由退货', '质量问题', '与描述不符', '尺码不合适', '收到商品破损', '其他原因'],
}

export function record(protection: Protection, protect_status: Protection['protect_status'], detail: string, at = Date.now()): void {
  protection.protect_status = protect_status
  protection.operate_record.push({ detail, at })
}

const changedAt = ({ operate_record }: Protection) => operate_record.at(-1)!.at

/** The deadline of the current status; undefined if it has none. */
export function deadline({ limits }: AfterSales, protection: Protection): number | undefined {
  const { protect_status: status } = protection
  // The client counts down in whole seconds.
  return status === 1 || status === 2 || status === 3 ? Math.floor((changedAt(protection) + limits[status]) / 1000) * 1000 : undefined
}

/** Applies the merchant actions, bank transfers and timeouts that fell due since the last read. */
function catchUp(books: Books, protection: Protection): void {
  const { pace } = books.sales.afterSales
  for (;;) {
    const { protect_status: status, protect_type } = protection
    const end = deadline(books.sales.afterSales, protection) ?? Infinity
    const done = status === 1 || status === 3 || status === 4 ? changedAt(protection) + pace : Infinity
    const at = Math.min(end, done)
    if (at > Date.now()) return
    const late = end < done
    if (status === 1) {
      if (!late && protection.refund_reason === '其他原因') {
        protection.reject_reason = '申请原因不明确，请补充说明后再次申请'
        record(protection, 6, `商家拒绝退款：${protection.reject_reason}`, at)
      } else record(protection, protect_type === 3 ? 2 : 4, late ? '商家超时未处理，系统自动同意退款' : '商家同意退款申请', at)
    } else if (status === 2) record(protection, 0, '买家超时未回寄商品，退款申请自动撤销', at)
    else if (status === 3) record(protection, 4, late ? '商家超时未确认收货，系统自动退款' : '商家已确认收货', at)
    else refund(books, protection, at)
    // Orders paid from the balance or with points are refunded at once: no bank is involved.
    if (protection.protect_status === 4 && [3, 4].includes(Number(protection.order.pay_type))) refund(books, protection, at)
  }
}

function refund(books: Books, protection: Protection, at: number): void {
  const { order, lines, refund_amount: money, refund_points, protection_number: number } = protection
  payBack(books, order, { name: '商城退款', number, money, points: refund_points * 100, pay_type: order.pay_type! })
  for (const { sku, number } of lines) sku.stock += number
  record(protection, 5, '退款成功', at)
  if (order.lines.every(line => latest(books, line)?.protect_status === 5)) {
    Object.assign(order, { order_status: 6, close_reason: '已全部退款' })
    leaveGroup(order)
  }
}

/** All after-sales requests, brought up to date. */
export function protections(books: Books): Protection[] {
  const { records } = books.sales.afterSales
  for (const each of records) catchUp(books, each)
  return records
}

const latest = ({ sales }: Books, line: Line) => sales.afterSales.records.findLast(each => each.lines.includes(line))

/** The after-sales, review and price fields of an order line. */
export function afterSalesOf(books: Books, order: Order, line: Line) {
  protections(books)
  const own = latest(books, line)
  const { protect_status = 0, protection_number = '' } = own?.protect_status ? own : {}
  return {
    id: lineId(order, line), protect_status, protection_number, is_evaluate: Number(Boolean(reviewOf(order, line))),
    real_price: yuan(paidFor(order, line).money), express_price: yuan(freightOf(order, line)),
  }
}

/** Whether the order has an open after-sales request. */
export const isContested = (books: Books, order: Order) =>
  protections(books).some(each => each.order === order && each.protect_status > 0 && each.protect_status < 5)

export const lineId = ({ order_no, lines }: Order, line: Line) => `${order_no}-${lines.indexOf(line) + 1}`

/** Freight is charged once per order and assigned to the first line. */
export const freightOf = ({ lines, express_price }: Order, line: Line) => (line === lines[0] ? express_price : 0)

export const reviewOf = ({ order_no }: Order, { goods, sku }: Line) =>
  goods.reviews.find(each => each.order_no === order_no && (each.sku_id ?? sku.id) === sku.id)
