import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  collect/collect follow/follow footprint/footprint message/message message/list message/details
  message/notice evaluate/evaluate evaluate/list evaluate/result refund/applyfor refund/list
  refund/goodslist refund/details refund/history refund/circle shareholder/index agent/index
  agent/apply agent/mine agent/detail agent/area report/report alipay/alipay incentive/incentive
  country/country order/card order/logistics
`)
