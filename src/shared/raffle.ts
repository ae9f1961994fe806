import { known } from '@/common/utils'
import type { Fact } from '@/components/FactRows.vue'

/** The extra fields of goods and orders in a raffle, where a draw picks the winner among those who have paid. */
export interface Raffled {
  activity_id?: Id | null
  activity_name?: string
  /** 0 not drawn yet, 1 won, 2 lost. */
  check_award?: Amount
  /** The cost in passes, on top of the money. */
  green_pass?: Amount
}

export const passes = '通行证'

export const isRaffled = ({ activity_id }: Raffled) => Boolean(Number(activity_id))
export const hasWon = ({ check_award }: Raffled) => Number(check_award) === 1

/** An order's amount, and its cost in passes. */
export const withPasses = (amount: Amount | undefined, order: Raffled) =>
  [known`￥${amount}`, isRaffled(order) && known`${order.green_pass}${passes}`].filter(Boolean).join('+')

const drawStates: Record<string, string> = { 0: '未开奖', 1: '恭喜中奖', 2: '遗憾未中奖' }
export const drawState = ({ check_award }: Raffled) => drawStates[String(check_award)]

/** The row with the draw's result. */
export const drawFact = (label: string, order: Raffled): Fact =>
  [label, drawState(order), hasWon(order) ? 'strong' : Number(order.check_award) === 2 ? 'muted' : undefined]
