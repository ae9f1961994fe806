import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  index/index details/details rich/rich order/order search/search
`)
