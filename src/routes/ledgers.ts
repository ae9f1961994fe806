import type { Ledgers } from '@/kits/payment/ledgers'

const accounts = async () => (await import('@/kits/payment/accountLedgers')).accountLedgers
const mall = async () => (await import('@/shared/mall/payment')).mallPayment
const town = () => import('@/shared/town/localOrders')

/** Every service's ledger, by the name under which the journal stores its entries. See docs/payments.md. */
export const ledgers: Ledgers = {
  recharge: async () => (await accounts()).recharge,
  balanceTransfer: async () => (await accounts()).balanceTransfer,
  rewardTransfer: async () => (await accounts()).rewardTransfer,
  pointsTransfer: async () => (await accounts()).pointsTransfer,
  balanceWithdrawal: async () => (await accounts()).balanceWithdrawal,
  rewardWithdrawal: async () => (await accounts()).rewardWithdrawal,
  pointsExchange: async () => (await accounts()).pointsExchange,
  pointsOffer: async () => (await import('@/kits/checkout/PointsOffer.vue')).pointsOffers,
  luckyDraw: async () => (await import('./integral/smoke/wins')).draws,
  shop: mall,
  shopTeam: mall,
  shopPresale: mall,
  supply: async () => (await import('./supply/order/supplyOrders')).supply.payment,
  vipShop: async () => (await import('./member/giftOrders')).giftOrders.payment,
  vip: async () => (await import('./member/index/levels')).levelPurchases,
  privilege: async () => (await import('./privilege/privilegeOrders')).privilege.payment,
  ecard: async () => (await import('./ecard/cardOrders')).cardPayment(1),
  cardTransfer: async () => (await import('./ecard/cards')).cardTransfers,
  jdCard: async () => (await import('./creation/vip/membership')).membershipPayment,
  O2O: async () => (await town()).localPayment,
  counter: async () => (await town()).counterPayments,
  O2OKdniao: async () => (await import('./o2o/delivery/deliveries')).deliveryPayment,
  deliverySupplement: async () => {
    const { deliveryPayment, supplement } = await import('./o2o/delivery/deliveries')
    return { ...deliveryPayment, ...supplement }
  },
  shopWithdrawal: async () => (await import('./o2o/merchant/withdrawals')).shopWithdrawals,
  express: async () => (await import('./express/courierPayment')).courierPayment,
  expressSurcharge: async () => (await import('./express/courierPayment')).surchargePayment,
  jadeSprout: async () => (await import('./sansan/green/packages')).packages.payment,
  vExchange: async () => (await import('./sansan/user/matrix')).vExchanges,
  contribution: async () => (await import('./sansan/contribute/contributions')).conversions,
  passExchange: async () => (await import('./sansan/groupMine/passes')).passExchanges,
  passTransfer: async () => (await import('./sansan/groupMine/passes')).passTransfers,
  passListing: async () => (await import('./sansan/groupMine/passes')).passListings,
  voucherExchange: async () => (await import('./sansan/fangMine/vouchers')).voucherExchanges,
  visitLog: async () => (await import('./sansan/fangAffairs/staff')).visits,
  uniontask: async () => (await import('./task/unionMine/publishedTasks')).published.payment,
  taskTopUp: async () => (await import('./task/unionMine/publishedTasks')).topUpPayment,
  redMapEnvelope: async () => (await import('./map/release/envelope')).envelopePayment,
  redMapTerritory: async () => (await import('./map/territory/territories')).territoryPayment,
  voucherCenter: async () => (await import('./recharge/rechargeOrders')).recharges.payment,
  kscoin: async () => (await import('./recharge/rechargeOrders')).coinRecharges.payment,
  voucherSale: async () => (await import('./sansan/increment/vouchers')).voucherSales,
  rztrade: async () => (await import('./sansan/renzhong/lots')).tradePayment,
  rzpoint: async () => (await import('./sansan/renzhong/lots')).pointPayment,
  flotation: async () => (await import('./sansan/groupOrder/zoneOrders')).packages.payment,
  consignment: async () => (await import('./sansan/groupOrder/zoneOrders')).consignments.payment,
  lotMailing: async () => (await import('./sansan/renzhong/lots')).lotMailing,
  phoneCard: async () => (await import('./sellingtel/cards')).applications,
  bounty: async () => (await import('./task/broker/bounties')).proofs,
  property: async () => (await import('./property/order/feeOrders')).propertyPayment,
  movie: async () => (await import('./movie/order/movieOrders')).movieOrders.payment,
}
