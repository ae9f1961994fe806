/*
 * Checks that a page shows its main content while a secondary request is still unanswered, and
 * that the late answer shifts nothing. Each row gives a page, the request to hold back, a text
 * that must appear without it, and a text that may appear only after its release.
 */
import { expect, test } from 'vitest'
import { openClient } from './client'
import type { EndpointKey } from '../src/api'

test.each<[at: string, sideRequest: EndpointKey, subject: string | RegExp, addition: string | RegExp]>([
  ['/express/address/add', 'postAd_geoResolution', '请选择省市区', '自动识别'],
  ['/ecard/index/index', 'getEc_checkUser', '卡密激活', '在线购卡'],
  ['/o2o/merchant/turn?type=1', 'postOt_showInviteCode', '店铺名称', '邀请码'],
  ['/merchant/turn/index?type=1', 'getMer_emailType', '店铺名称', /^@/],
  ['/tourism/index/index', 'postTo_indexHead', '周末就出发', '目的地'],
  ['/tourism/index/index', 'postTo_indexBody', '目的地', '周末就出发'],
  ['/merchant/goodslist/search', 'getSea_newgetRecord', '热搜榜', '最近搜索'],
  ['/pages/fund/balance', 'postUs_UserCreditTwo', '商城购物', '1286.50'],
  ['/business/article/list?cid=11', 'getBu_category', /三分钟认识平台/, '选品技巧'],
  ['/merchant/shop/index?spid=1', 'getMer_getDesignSet', '松果数码旗舰店', '家电焕新'],
  ['/member/order/confirmOrder?id=30301', 'getAd_List', '纯棉圆领卫衣 会员定制款', /文三路/],
])('%s does not wait for %s, whose response moves nothing', async (at, sideRequest, subject, addition) => {
  // Assigned inside prepare, which the compiler can't see, hence the definite assignment mark.
  let release!: () => void
  const client = await openClient({
    at, signedIn: true, sideTimeout: 100, prepare: ({ on }) => void ({ release } = on(sideRequest).hold()),
  })
  await client.see(subject)
  // Without this check, finding the addition at the end wouldn't show that it came from the held
  // response.
  expect(await client.find(addition).count()).toBe(0)
  await client.rest()
  await client.jumps()
  release()
  await client.see(addition)
  expect(await client.jumps()).toEqual([])
})
