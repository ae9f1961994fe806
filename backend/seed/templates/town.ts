import { customerService, page } from './parts'

/** The links of the houses on the illustrated home page, by key. The pet shop has none. */
export const seedTown = () => Object.entries({
  chongzhi: '/recharge/index/index', linli: '/fans/index/index', shengxian: '/pages/goods/ifylist', shequcanyin: '/o2o/search/index',
  jiazheng: '/o2o/search/index', kuaidi: '/express/index/index', shequshangchang: '/pages/goods/ifylist',
  yanglaozhongxin: '/property/property/index', xiuxianshenghuo: '/movie/index/index', fuwuzhongxin: customerService,
  duihuan: '/integral/index/index', zhuanqian: '/pages/mine/sign', ruzhu: '/merchant/merchant/merchant', chongwu: '',
}).map(([key, url]) => ({ key, link: !url ? [] : [typeof url === 'string' ? page(url) : url] }))
