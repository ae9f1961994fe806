import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  ifylist/ifylist goods/index order/order tk/suning goodstwo/goods kwai/kwai kwai/details free/free
  tipoff/tipoff transfer/index feedMoment/index
`)
