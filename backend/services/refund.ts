/*
 * Takes a refund request from application through returning the goods, and shows its state and
 * history. An application becomes a Protection in the shared after-sales records, and later
 * handlers find it by number among the user's own. Each step by the buyer checks the current
 * status, then passes the next status and a history text to record. Replies are built by row,
 * which hides the linked order and formats the amounts.
 */
import {
  afterSalesOf, deadline, freightOf, lineId, protections, record, refundReasons, type Protection,
} from '../afterSales'
import type { Books } from '../books'
import { yuan } from '../money'
import { protectLimit } from '../orderLife'
import { paidFor, sum, unitPrice } from '../pricing'
import { blame, Done, refuse, type MemberCall, type Service } from '../server/call'
import { timeText } from '../times'
import { findOrder } from './orders'

/**
 * Ids follow the position, starting at 1, so reordering the names changes which id a client must
 * send.
 */
const companies = ['顺丰速运', '中通快递', '圆通速递', '韵达快递', '京东物流', '邮政EMS'].map((company_name, index) => ({ id: index + 1, company_name }))

/** After-sales, from the buyer's request to the refund. */
export const refund: Service = {
  member: {
    postSh_protectReasons(call) {
      // The result isn't needed: the call is there to refuse an order that isn't the user's.
      findOrder(call)
      return refundReasons[call.params.choice('protect_type', [2, 3] as const)]
    },

    postSh_applyForProtect(call) {
      const { books, params } = call
      const order = findOrder(call)
      // Status 2 is refunded as a whole and takes no line id; the later statuses need the id of
      // exactly one line.
      const unshipped = order.order_status === 2
      const id = params.text('order_goods_id', { or: '' })
      if (![2, 3, 4, 5].includes(order.order_status)) refuse('该订单不能申请退款')
      // The time limit applies only to status 5; before that an application is open however old
      // the order is.
      if (order.order_status === 5 && Date.now() > protectLimit(order)) refuse('已超过售后期限')
      if (!unshipped && !id) refuse('订单状态已变更，请重新申请')
      if (unshipped && id) blame('an unshipped order is refunded whole')
      const lines = unshipped ? order.lines : order.lines.filter(line => lineId(order, line) === id)
      if (!lines.length) blame(`the order has no line ${id}`)

      // The first line speaks for all: an unshipped order is applied for whole, and otherwise
      // there is just one line.
      const { protect_status } = afterSalesOf(books, order, lines[0]!)
      // Any earlier status above 0 requires is_repeat to be 1. With status 6 the application then
      // goes on, with 5 it stops at the next check, and with 0 the client must send 0.
      if (params.integer('is_repeat') !== Number(protect_status > 0)) blame('is_repeat is wrong')
      if (protect_status && protect_status !== 6) blame('applied for twice', '该商品已申请退款')
      const protect_type = params.choice('protect_type', [2, 3] as const)
      // Accepts reasons of both types: the chosen reason is kept when the user switches the type.
      const refund_reason = params.choice('refund_reason', Object.values(refundReasons).flat())
      const freight = freightOf(order, lines[0]!)
      // Freight may be claimed only for type 3 and only if there is some; in other cases the
      // maximum of 0 rejects a 1.
      const withFreight = params.integer('is_express_price', { min: 0, max: protect_type === 3 && freight ? 1 : 0 })
      const paid = lines.map(line => paidFor(order, line))
      // An unshipped order gives back its full pay_price, whatever the freight choice. Otherwise a
      // line paid with 5000 plus a claimed freight of 800 gives 5800.
      const refund_amount = unshipped ? order.pay_price : sum(paid, ({ money }) => money) + withFreight * freight
      // The client's amount is only compared, so that the buyer has seen the sum that is stored.
      if (params.amount('refund_amount') !== refund_amount) blame(`the refund is ${yuan(refund_amount)}, not ${params.text('refund_amount')}`)

      // The number joins the time in milliseconds with the record count plus one: with four
      // records it ends in 5, which keeps two applications in the same millisecond apart. The
      // order status is copied, as the order may move on.
      const protection: Protection = {
        protection_number: `R${Date.now()}${books.sales.afterSales.records.length + 1}`, order, lines, order_status: order.order_status,
        protect_type, protect_status: 1, refund_reason, refund_detail: params.text('refund_detail', { or: '' }),
        refund_images: pictures(params.text('refund_images', { or: '' }), books), refund_amount, refund_points: sum(paid, ({ points }) => points),
        reject_reason: '', operate_record: [],
      }
      // Comes before the push, since row reads the first history entry of any protection it shows.
      record(protection, 1, `买家发起退款申请，原因：${refund_reason}`)
      books.sales.afterSales.records.push(protection)
      return new Done('申请成功，请等待商家处理', { protection_number: protection.protection_number })
    },

    postSh_appIndex(call) {
      const status = call.params.choice('protect_status', [1, 2, 3, 5, 6] as const, { or: 0 as const })
      // Status 0, which cancelling passes to record, is left out along with deleted ones. A filter
      // of 0 therefore means all the others, not the cancelled.
      const rows = own(call).filter(each => each.protect_status && !each.deleted && (!status || each.protect_status === status))
      return { list: call.params.pageOf(rows.reverse()).map(each => row(call.books, each)) }
    },

    postSh_appDetail(call) {
      const found = find(call)
      const { name, mobile, ship_address } = merchant(call.books, found)
      return {
        ...row(call.books, found),
        return_address: {
          contacts_man: `${name}售后部`, contacts_mobile: mobile, contacts_address_hz: ship_address, contacts_address_info: '物流园 3 号仓退货组',
        },
      }
    },

    postSh_merchantVerifyTimeLimit: call => timeLimit(call, 1),
    postSh_returnGoodsTimeLimit: call => timeLimit(call, 2),
    postSh_receiveGoodsTimeLimit: call => timeLimit(call, 3),

    postSh_protectHistory(call) {
      const found = find(call)
      const { protect_type, refund_reason, refund_amount, refund_points, refund_count } = row(call.books, found)
      // toReversed makes a copy. Reversing in place would swap the first and last entries, from
      // which row takes the creation and update times.
      return {
        protect_type, refund_reason, refund_amount, refund_points, refund_count,
        operate_record: found.operate_record.toReversed().map(({ detail, at }) => ({ detail, create_at: timeText(at) })),
      }
    },

    postSh_protectCancel(call) {
      const found = find(call)
      // Once the goods are on their way back, in status 3, the buyer can no longer cancel.
      if (![1, 2].includes(found.protect_status)) refuse('当前状态不能撤销')
      record(found, 0, '买家撤销了退款申请')
      return new Done('撤销成功')
    },

    postSh_protectDelete(call) {
      const found = find(call)
      if (found.protect_status !== 5) refuse('退款还未完成，无法删除')
      found.deleted = true
      return new Done('删除成功')
    },

    postSh_expressCompanyList: () => companies,

    postSh_returnExpressinfo(call) {
      const { books, params } = call
      const found = find(call)
      const id = params.id('express_company_id')
      // Id and name must fit the same courier, so a client with an outdated list is caught.
      const company = companies.find(each => each.id === id && each.company_name === params.raw.express_company_name)?.company_name
        ?? blame(`no such courier: ${id}`)
      if (params.text('order_no') !== found.order.order_no) blame('the goods of another order are sent back')
      // Tested ahead of the general check, which would also stop status 3 but with a less fitting
      // message.
      if (found.protect_status === 3) blame('sent back twice', '您已回寄商品')
      if (found.protect_status !== 2) refuse('当前状态无需回寄商品')
      const express_no = params.text('express_no')
      // Set before record moves the request on. Row passes the shipment through to the reply
      // unchanged.
      found.shipment = {
        company, express_no, return_desc: params.text('return_desc', { or: '' }),
        return_images: pictures(params.text('return_images', { or: '' }), books),
      }
      record(found, 3, `买家已回寄商品，${company} ${express_no}`)
      return new Done('提交成功')
    },
  },
}

/**
 * A protection has no user of its own; it belongs to whoever placed its order.
 */
const own = ({ books, user }: MemberCall) => protections(books).filter(each => each.order.user === user.no)

function find(call: MemberCall): Protection {
  const number = call.params.text('protection_number')
  return own(call).find(each => each.protection_number === number) ?? refuse('退款记录不存在')
}

/**
 * Gives the deadline of the wanted step in seconds, from milliseconds. A request that has left
 * that status is refused, so the client knows to reload.
 */
function timeLimit(call: MemberCall, status: 1 | 2 | 3) {
  const found = find(call)
  if (found.protect_status !== status) refuse('退款状态已变更')
  return { time_limit: deadline(call.books.sales.afterSales, found)! / 1000 }
}

/** Turns comma-separated picture URLs into paths. A picture that was never uploaded is a client fault. */
export function pictures(joined: string, { files }: Books): string {
  // Strips scheme and host from each picture and keeps the rest, which must match an uploaded
  // path. An empty text gives no paths and is returned as an empty text; several are joined by
  // commas again.
  const paths = joined ? joined.split(',').map(each => each.replace(/^https?:\/\/[^/]+/, '')) : []
  for (const path of paths) if (!files.has(path)) blame(`no such picture: ${path}`)
  return paths.join()
}

const merchant = ({ mall }: Books, { order }: Protection) => mall.merchants.find(({ id }) => id === order.spid)!

/**
 * Takes order, lines and history out before spreading, so these linked objects don't end up in the
 * reply. The count adds up units: lines of 2 and 1 give 3.
 */
function row(books: Books, protection: Protection) {
  const { order, lines, operate_record, refund_amount, ...own } = protection
  const { name: merchant_name, logo: merchant_logo, mobile: merchant_mobile } = merchant(books, protection)
  return {
    ...own, order_no: order.order_no, order_type: order.order_type,
    refund_amount: yuan(refund_amount), refund_count: sum(lines, line => line.number),
    merchant_name, merchant_logo, merchant_mobile, pay_type: order.pay_type,
    created_at: timeText(operate_record[0]!.at), updated_at: timeText(operate_record.at(-1)!.at),
    goods_list: lines.map(line => ({
      id: lineId(order, line), main_img: line.sku.spec_img, title: line.goods.title, spec_param: line.sku.spec_values,
      price: yuan(unitPrice(line)), pay_points: line.sku.points,
    })),
  }
}
