export const designEndpoints = {
  getMpTemplate: '/platform/design/mp-template',
  getMpTabBar: '/platform/design/mp-nav',
  getNoticeData: '/platform/design/notice-data',
  getCommissionNotice: '/platform/design/commission-notice',
  getCategoryButtonGroupData: '/platform/design/category-button-group-data',
  getDataButtonGroupData: '/platform/design/data-button-group-data',
  getGoodsGroupData: '/platform/design/goods-group-data',
  getQButton: '/platform/design/get-q-button',
  postMobileGoodsCardList: '/zq-mobile-card/api/goods/list',
  postO2OGoodsCardList: '/zq-mobile-card/api/goods/list',
  postMTSecdealList: '/zq-meituan/api/activity/secdeal-search',
  getH5Pmid: '/h5/get-platform-info',
} as const
