import { pointsName } from '@/common/settings'
import type { Ledger } from '@/kits/payment/ledgers'
import type { Person } from '../PersonPanel.vue'

/** What a member of the matrix scheme holds, and what the operator has set for it. */
export interface MatrixUserRecord {
  xiaofei_integral: Amount
  v_integral: Amount
  v_integral_total: Amount
  jiandian_dj: Amount
  jiandian: Amount
  parent?: Person | null
  config: {
    /** The levels of the public queue that are open to the member; 0 for who isn't in it. */
    circulate_num: Amount
    /** Whether V points can become balance, points and commission, and how many give one. */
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

/** V points that have become something else. The records have no numbers, but no two of a kind are made in the same second. */
export const vExchanges: Ledger = {
  newest: () => ({
    endpoint: 'getSan_vxfLog', method: 'get', fields: { page: 1, pageSize: 20, type: '' },
    answer: ({ list }: { list: VRecord[] }) => list.filter(({ type }) => type.startsWith('to_'))
      .map(({ type, price, created_at }) => ({ number: `${created_at} ${type}`, sum: Math.abs(Number(price)) })),
  }),
  page: '/sansan/user/index',
  done: '上一笔V积分已兑换',
}
