export const searchEndpoints = {
  getSea_hotClick: '/zq-shop/api/shop-goods/hot-click',
  getSea_getGoods: '/zq-shop/api/shop-goods/union-search',
  getSea_getRecord: '/zq-shop/api/shop-goods/get-record',
  getSea_delRecord: '/zq-shop/api/shop-goods/del-record',
  getSea_newgetRecord: '/user/user/get-record',
  getSea_newdelRecord: '/user/user/del-record',
} as const
