/*
 * Defines the member pages from their paths and the lowercase-named Vue files below this folder.
 */
import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  index/index index/old index/new index/record goodsList/index goodsDetail/index order/confirmOrder
  order/orderResult orderList/list orderList/detail orderList/logistics
`)
