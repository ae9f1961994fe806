import type { Ledger } from '@/kits/payment/ledgers'

export const passName = '绿色通行证'

/** A member's passes in the group-buy zone, including those not released yet. */
export interface PassAssets {
  green_pass: string
  release_wait: string
  release_wait_num?: string
  gain_total: string
  release_total: string
  consume_total: string
  /** Today's value of a pass, in yuan. */
  unit_price: string
}

export interface PassLog {
  change_type: Code
  change_type_name: string
  created_at: string
  amount: Amount
  after: Amount
  /** The passes that resulted from a change in value. */
  green_pass?: Amount
}

/** A listing or a purchase on the pass market. */
export interface PassTrade {
  order_no: string
  green_pass: Amount
  unit_price: Amount
  pay_price?: Amount
  pay_time?: string
  created_at?: string
  /** 2: sold. */
  order_status?: Code
}

/** These rows have no ids. Their time and resulting balance identify them, and their name gives their kind. */
const spent = (kind: RegExp, done: string): Ledger => ({
  newest: () => ({
    endpoint: 'getSanGro_logList', method: 'get', fields: { page: 1, page_size: 20, search_type: '' },
    answer: ({ list }: { list: PassLog[] }) => list.filter(({ amount }) => Number(amount) < 0)
      .map(({ created_at, after, amount, change_type_name }) => (
        { number: `${created_at} ${after}`, sum: -Number(amount), ambiguous: !kind.test(change_type_name) }
      )),
  }),
  page: '/sansan/groupMine/mine',
  done,
})

export const passExchanges = spent(/兑/, '上一笔通行证已闪兑')
export const passTransfers = spent(/互转|转[账赠给]/, '上一笔通行证已转出')
export const passListings: Ledger = {
  newest: () => ({
    endpoint: 'getSanGro_flotationSaleList', method: 'get', fields: { page: 1, page_size: 10 },
    answer: ({ list }: { list: PassTrade[] }) => list.map(({ order_no: number, green_pass: sum }) => ({ number, sum })),
  }),
  page: '/sansan/groupMine/floorRecord',
  done: '上一笔通行证已挂卖',
}
