import type { Fact } from '@/components/FactRows.vue'
import { orderButtons, type MallOrder } from '@/shared/mall/orders'
import { hasWon } from '@/shared/raffle'
import { drawFact } from '../raffles'

/** A raffle entry can only be paid from the balance. */
export const rafflePayment = { payType: 3, page: '/sansan/groupMall/list' } as const

/** Only winners' orders are shipped, and there are no returns. */
export const raffleButtons = (order: MallOrder) => orderButtons(order, 'list').filter(({ action }) =>
  !['refund', 'card'].includes(action) && (hasWon(order) || ![2, 3, 4].includes(Number(order.order_status))))

export const raffleFacts = (order: MallOrder): Fact[] =>
  [['团购名称：', order.activity_name], drawFact('中奖状态：', order, Number(order.order_status) !== 1)]
