import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  index/index index/list order/order vip/index vip/device vip/log video/index video/details
`)
