import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  goods/index user/index user/team exchange/exchange exchange/vintegral exchange/integral
  exchange/seepoint goodstwo/index usertwo/index usertwo/seepoint usertwo/ordinary usertwo/team
  usertwo/recommend usertwo/contribute increment/index increment/transfer increment/record
  suggest/index suggest/mine provincial/recommend renzhong/warehouse renzhong/confirmOrderTwo
  renzhong/detailsTwo goodsthree/index goodsthree/goods goodsthree/confirmOrder renzhong/floor
  renzhong/confirmOrder renzhong/details userthree/sample userthree/details userthree/record
  green/index green/confirmOrder green/list green/details green/record contribute/index
  contribute/dividend contribute/list contribute/transfer group/index group/goods
  groupGoods/goodsDetail groupGoods/confirmOrder groupOrder/package groupOrder/detail
  groupGoods/confirmOrderTwo groupOrder/selling groupMall/record groupMall/goodsDetail
  groupMall/confirmOrder groupMall/list groupMall/detail groupMine/floorRecord groupMine/record
  groupOrder/order groupMine/transfer groupMine/mine groupMine/withdrawal fangMine/voucher
  fangMine/transfer fangMine/points fangMine/pointsIcome fangMine/voucherIcome fangAffairs/index
  fangAffairs/apply fangAffairs/manage fangAffairs/team fangAffairs/teamIcome fangAffairs/shop
  fangAffairs/visit fangAffairs/visitList fangAffairs/selection
`)
