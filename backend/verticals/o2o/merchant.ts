/*
 * Gives the owner of a shop its dashboard, voice device binding and channel data. The shop is
 * found from the signed-in user, and an smid in the request is only compared with it. The
 * dashboard derives its counts and sums from the shop's orders on each call.
 */
import { createHash } from 'node:crypto'
import { yuan } from '../../money'
import { codePicture } from '../../pictures'
import { blame, Done, refuse, type MemberCall, type Service } from '../../server/call'
import { day, timeText } from '../../times'
import { localBooks } from './books'
import { caughtUp, type LocalOrder } from './orders'

/** A local shop's management pages, for its owner. */
export const merchant: Service = {
  member: {
    postOt_AdminIndex(call) {
      const { id, logo, name, voice_device_no = '' } = ownShop(call)
      const orders = ownOrders(call)
      const count = (status: number) => orders.filter(({ order_status }) => order_status === status).length
      return {
        merchant: { id, logo, merchant_name: name, p_status: 1, voice_device_no },
        qrcode: codePicture(counterCode(id)),
        no_pay_num: count(1), no_use_num: count(2), finish_num: count(3), invalid_num: count(4),
        ...brief('today', orders.filter(isFrom(0))), ...brief('yesterday', orders.filter(isFrom(1))), ...brief('total', orders),
      }
    },

    postOt_editDeviceNo(call) {
      const shop = ownShop(call)
      if (call.params.id('smid') !== shop.id) blame('somebody else\'s shop')
      // Writes to the shop record held in the books, which is where the dashboard reads it back.
      shop.voice_device_no = call.params.text('voice_device_no')
      return new Done('绑定成功')
    },

    getOt_incomingChannels(call) {
      if (call.params.id('smid') !== ownShop(call).id) blame('somebody else\'s shop')
      return localBooks(call.books).channel
    },
  },
}

export const ownShop = ({ books, user }: MemberCall) =>
  localBooks(books).shops.find(({ owner }) => owner === user.no) ?? refuse('您还没有开通店铺')

/** The orders of the owner's shop, newest first. */
export function ownOrders(call: MemberCall): LocalOrder[] {
  const shop = ownShop(call)
  return caughtUp(call.books).filter(order => order.shop === shop).toSorted((a, b) => b.created_at - a.created_at)
}

/** The QR code content that makes the client's scanner open the shop's counter payment. */
function counterCode(shop: number) {
  const text = `${shop}O2OMerchant`
  // For shop 12 the content is the 32 hex digits of the MD5 of 12O2OMerchant, followed by
  // 12O2OMerchant itself.
  return createHash('md5').update(text).digest('hex') + text
}

/**
 * Compares the date part of the formatted times, so today and yesterday are calendar days and not
 * spans of 24 hours.
 */
const isFrom = (daysAgo: number) => ({ created_at }: LocalOrder) =>
  timeText(created_at).slice(0, 10) === timeText(Date.now() - daysAgo * day).slice(0, 10)

/** The response has no refund count for yesterday. */
function brief(span: 'today' | 'yesterday' | 'total', orders: readonly LocalOrder[]) {
  // Paid means having a pay_time, whatever the status now, so paid orders at status 5 count
  // towards the number and the income as well as the refunds.
  const paid = orders.filter(({ pay_time }) => pay_time)
  return {
    [`${span}_num`]: paid.length,
    [`${span}_income`]: yuan(paid.reduce((sum, { pay_price }) => sum + pay_price, 0)),
    ...span !== 'yesterday' && { [`${span}_refund`]: paid.filter(({ order_status }) => order_status === 5).length },
  }
}
