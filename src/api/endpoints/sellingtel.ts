export const sellingtelEndpoints = {
  postSe_address: '/zq-mobile-card/api/address/get-address',
  postSe_createOrder: '/zq-mobile-card/api/order/create-order',
  postSe_orderList: '/zq-mobile-card/api/order/order-list',
  postSe_teamOrderList: '/zq-mobile-card/api/order/team-order-list',
  postSe_detail: '/zq-mobile-card/api/goods/detail',
} as const
