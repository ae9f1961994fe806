import { pointsName } from '@/common/settings'
import type { Person } from '../PersonPanel.vue'

/** A member's balances in the matrix scheme, and the operator's settings for it. */
export interface MatrixUserRecord {
  xiaofei_integral: Amount
  v_integral: Amount
  v_integral_total: Amount
  jiandian_dj: Amount
  jiandian: Amount
  parent?: Person | null
  config: {
    /** The number of public queue levels open to the member; 0 if they aren't in the queue. */
    circulate_num: Amount
    /** For balance, points and commission: whether V points can be exchanged into it, and how many per unit. */
    yue_status?: Code
    yue_sw_num?: Amount
    jifen_status?: Code
    jifen_sw_num?: Amount
    yj_status?: Code
    yj_sw_num?: Amount
  }
}

export interface VRecord {
  type: string
  price: Amount
  created_at: string
}

export const vTypes = (): Record<string, string> => ({
  rel_add: '释放获得', to_yue: '转出到余额', to_yj: '转出到佣金', to_jf: `转出到${pointsName()}`, back_add: '平台增加', back_dec: '平台扣减',
})
