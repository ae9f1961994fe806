/*
 * Defines the merchant pages from their paths and the Vue files here.
 */
import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  merchant/merchant turn/index merchant/index merchant/network merchant/result shop/index shop/info
  goodslist/search goodslist/index
`)
