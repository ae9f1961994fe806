import { commonEndpoints } from './common'
import { designEndpoints } from './design'
import { userEndpoints } from './user'
import { loginEndpoints } from './login'
import { addressEndpoints } from './address'
import { financeEndpoints } from './finance'
import { cartEndpoints } from './cart'
import { memberEndpoints } from './member'
import { taokeEndpoints } from './taoke'
import { rechargeEndpoints } from './recharge'
import { sellingtelEndpoints } from './sellingtel'
import { searchEndpoints } from './search'
import { privilegeEndpoints } from './privilege'
import { fansEndpoints } from './fans'
import { tourismEndpoints } from './tourism'
import { shopEndpoints } from './shop'
import { orderEndpoints } from './order'
import { ecardEndpoints } from './ecard'
import { businessEndpoints } from './business'
import { activityEndpoints } from './activity'
import { expressEndpoints } from './express'
import { integralEndpoints } from './integral'
import { merchantEndpoints } from './merchant'
import { heteroEndpoints } from './hetero'
import { creationEndpoints } from './creation'
import { o2oEndpoints } from './o2o'
import { taskEndpoints } from './task'
import { mapEndpoints } from './map'
import { kuaidianEndpoints } from './kuaidian'
import { sansanEndpoints } from './sansan'
import { movieEndpoints } from './movie'
import { wikeyunEndpoints } from './wikeyun'
import { supplyEndpoints } from './supply'
import { propertyEndpoints } from './property'
import { teamBuyEndpoints } from './teamBuy'

/** All backend paths by endpoint key. If tables share a key, the later one wins. */
export const endpointCatalogue = {
  postPlatformGetVersion: '/platform/platform/get-version',
  postPlatformVersion: '/platform/platform/version',
  postSmsCode: '/api/send-sms-code',
  getShowOfficial: '/platform/platform/show-official',
  postMiniPay: '/platform/pay/hwc-wx-pay',
  postWxJsdkConfig: '/platform/platform/get-js-config',
  postPlatformBindAddress: '/user/user/bind-address',
  posGetH5Param: '/platform/design/get-h5-param',
  posGetH5IP: '/api/get-coordinate-by-ip',
  ...commonEndpoints,
  ...designEndpoints,
  ...userEndpoints,
  ...loginEndpoints,
  ...addressEndpoints,
  ...financeEndpoints,
  ...cartEndpoints,
  ...memberEndpoints,
  ...taokeEndpoints,
  ...rechargeEndpoints,
  ...sellingtelEndpoints,
  ...searchEndpoints,
  ...privilegeEndpoints,
  ...fansEndpoints,
  ...tourismEndpoints,
  ...shopEndpoints,
  ...orderEndpoints,
  ...ecardEndpoints,
  ...businessEndpoints,
  ...activityEndpoints,
  ...expressEndpoints,
  ...integralEndpoints,
  ...merchantEndpoints,
  ...heteroEndpoints,
  ...creationEndpoints,
  ...o2oEndpoints,
  ...taskEndpoints,
  ...mapEndpoints,
  ...kuaidianEndpoints,
  ...sansanEndpoints,
  ...movieEndpoints,
  ...wikeyunEndpoints,
  ...supplyEndpoints,
  ...propertyEndpoints,
  ...teamBuyEndpoints,
} as const

export type EndpointKey = keyof typeof endpointCatalogue
