import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  index/index buy/card buy/details buy/orderPay buy/order buy/orderResult rebate/rebate
  activation/activation card/card card/index card/details card/transfer card/transferList
  reservation/reservation reservation/details
`)
