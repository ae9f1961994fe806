import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  index/index address/index address/add express/index express/company order/index order/details
  overweight/index overweight/details
`)
