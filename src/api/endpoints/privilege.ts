export const privilegeEndpoints = {
  getPr_categoryProduct: '/zq-life-privilege-card/api/product/category-product',
  getPr_productCategorySpecDetail: '/zq-life-privilege-card/api/product/product-category-spec-detail',
  getPr_template: '/zq-life-privilege-card/api/product/template',
  postPr_create: '/zq-life-privilege-card/api/order/create',
  postPr_pay: '/zq-life-privilege-card/api/order/pay',
  postPr_refund: '/zq-life-privilege-card/api/order/refund',
  postPr_list: '/zq-life-privilege-card/api/order/list',
  postPr_teamList: '/zq-life-privilege-card/api/order/team-order-list',
  postPr_Del: '/zq-life-privilege-card/api/order/del',
  postPr_sendDx: '/zq-life-privilege-card/api/order/code',
  getPr_payList: '/zq-electron-card/api/card/pay-list',
  getPr_detail: '/zq-life-privilege-card/api/order/detail',
} as const
