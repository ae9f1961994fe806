import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  index/index ifylist/ifylist search/search search/list goods/goods order/confirmOrder
  order/orderResult smoke/index smoke/list
`)
