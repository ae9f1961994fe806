import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  goods/goodsDetail order/confirmOrder order/orderResult order/list order/detail order/logistics
  ifylist/search ifylist/ifylist ifylist/goodslist
`)
