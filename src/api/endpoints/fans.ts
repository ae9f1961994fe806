export const fansEndpoints = {
  postFa_index: '/user/fans/index',
  postFa_fansStatistic: '/user/fans/fans-statistic',
  getFa_fansList: '/user/fans/fans-list',
  getFa_fansInfo: '/user/fans/fans-info',
  getFa_profit: '/user/fans/profit',
  getFa_fansSearch: '/user/fans/fans-search',
  getFa_screenWhere: '/user/fans/screen-where',
} as const
