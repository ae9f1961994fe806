import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  index/index telephone/index gas/index electricity/index coin/index order/index
`)
