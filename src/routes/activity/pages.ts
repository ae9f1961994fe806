import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  index/index index/seckill details/details details/detailsTwo details/detailsThree
  details/detailsFour cut/index cut/confirmOrder cut/list spell/confirmOrder spell/details
  presale/confirmOrder seckill/confirmOrder lachine/lachine lachinerank/index
`)
