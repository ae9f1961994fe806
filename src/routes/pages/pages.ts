import { definePages } from '@/stack/pages'

/** The developers' gallery is left out of the builds for operators. */
const ofDevelopers = import.meta.env.DEV && !__PHONE__
const developers = ofDevelopers ? import.meta.glob('./developers/developers.vue') : {}

export default definePages({ ...import.meta.glob(['./**/[a-z]*.vue', '!./developers/**']), ...developers }, `
  index/guide index/index index/popup cart/cart mine/mine mine/share mine/account mine/sign
  fund/balance fund/commission fund/integral fund/recordLog withdrawal/withdrawal
  withdrawal/recharge withdrawal/transfer withdrawal/estimate withdrawal/integral
  withdrawal/recordLog login/login login/mobile login/forget login/bindInvite login/bindTel
  address/edit address/list about/about about/agreement set/set set/setEdit set/setPwd set/setAli
  set/feedback set/personality goods/goodsDetail goods/evaluate goods/ifylist order/confirmOrder
  order/orderResult order/list order/detail cropper/cropper custom/custom webview/webview
  webview/illegal richText/richText
  ${ofDevelopers ? 'developers/developers' : ''}
`)
