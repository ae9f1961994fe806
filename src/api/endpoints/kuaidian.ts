export const kuaidianEndpoints = {
  postKd_list: '/zq-kuaidian/api/order/get-station-summaries',
  postKd_listDetail: '/zq-kuaidian/api/order/get-station-detail',
  postKd_inputUrl: '/zq-kuaidian/api/order/get-input-code-url',
  postKd_scanUrl: '/zq-kuaidian/api/order/get-start-charge-url',
  getKd_orderList: '/zq-kuaidian/api/order/order-list',
  getKd_orderTteamList: '/zq-kuaidian/api/order/team-list',
  getKd_orderUrl: '/zq-kuaidian/api/order/get-unfinished-order-url',
} as const
