export const businessEndpoints = {
  getBu_index: '/zq-business-school/api/school/index',
  getBu_category: '/zq-business-school/api/school/category',
  getBu_list: '/zq-business-school/api/article/list',
  getBu_getControl: '/zq-business-school/api/school/get-control',
  getBu_detail: '/zq-business-school/api/article/detail',
  postBu_share: '/zq-business-school/api/article/share',
  postBu_praise: '/zq-business-school/api/article/praise',
} as const
