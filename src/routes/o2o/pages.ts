import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  detail/detail shop/index shop/info order/index order/order order/detail order/delivery
  order/couponCode order/paySuccess onpay/index onpay/buy onpay/offline onpay/paySuccess
  merchant/follow search/index search/goodslist classify/index merchant/merchant merchant/turn
  merchant/index merchant/mine merchant/withdrawal merOrder/settlement merOrder/tostore
  merOrder/details merchant/network merchant/result merchant/online merchant/offline
  merchant/broadcast delivery/index delivery/order delivery/overweight delivery/details
  delivery/trajectory
`)
