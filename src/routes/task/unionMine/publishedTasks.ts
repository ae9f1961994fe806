import { jumpTo, withQuery } from '@/common/navigation'
import { orderKind } from '@/kits/orders/orderKind'
import type { OrderPayment } from '@/kits/orders/orderSteps'
import type { OrderState } from '@/kits/payment/payment'
import type { PayOrder, Question } from '@/kits/payment/paymentRoad'
import { openVoucher, type TaskOrder, type WorkerTaskDetail } from './taskOrders'

type Step = '取消订单' | '取消任务' | '立即付款' | '补差' | '审核' | '查看凭证'

const voucher = ({ pay_status, refund_status }: TaskOrder) => (Number(pay_status) === 1 && !Number(refund_status) ? ['查看凭证'] as const : [])
const cancel = {
  question: '您确定要取消订单或发布吗?', confirmText: '确定', cancelText: '再想想', endpoint: 'postTa_utCancelOrder', becomes: { order_status: 6 },
} as const

/** Reads from a task's details what became of one of its payments. */
const askPayment = (answer: (task: WorkerTaskDetail) => OrderState) => ({ order_no }: PayOrder): Question<OrderState> =>
  ({ endpoint: 'getTa_utWorkerDetail', method: 'get', fields: { order_no }, answer })

/** Task orders from the publisher's side. */
export const published = orderKind<TaskOrder, Step, WorkerTaskDetail>({
  id: 'order_no',
  states: {
    0: { label: '待支付', open: true, hint: '您发布的任务等待支付～', buttons: ['取消订单', '立即付款'] },
    1: { label: '待接单', open: true, picture: 'zhaoren', hint: '任务已发布，等待临工接单～', buttons: ['取消任务'] },
    2: { label: '待完成', open: true, picture: 'jinxing', hint: '临工已接单，等待临工完成～' },
    3: { label: '待审核', open: true, picture: 'shenhe', hint: '临工已提交凭证，等待你的审核', buttons: ['审核'] },
    4: { label: '已完成', picture: 'jiaoyichenggong', hint: '临工完成了你发布的任务', buttons: voucher },
    5: { label: '审核失败', open: true, picture: 'yichang', hint: '您已审核失败，平台确认中...', buttons: voucher },
    6: { label: '失败/取消', title: '任务失败/取消', picture: 'cacel', hint: '临工未做好你的任务或者任务取消', buttons: voucher },
    7: { label: '待补差', open: true, picture: 'yichang', hint: '临工发起补差申请，请您补差！', buttons: ['补差'] },
  },
  unpaid: 0, paid: [1, 2, 3, 4, 5, 7],
  list: {
    endpoint: 'getTa_utOrders', fields: { type: 1 }, tabAs: 'status',
    tabs: { '全部': -1, '待支付': 0, '待接单': 1, '待完成': 2, '待审核': 3, '待补差': 7, '已完成': 4, '审核失败': 5, '失败/取消': 6 },
    rows: ({ orders }: { orders: TaskOrder[] }) => orders,
  },
  detail: { endpoint: 'getTa_utWorkerDetail', method: 'get' },
  next: ['立即付款', '补差', '审核'],
  actions: {
    取消订单: cancel,
    // A paid task is refunded, too, which only the backend knows.
    取消任务: { ...cancel, becomes: 'reload' },
    立即付款: 'pay',
    补差: ({ order_no: orderNo }) => jumpTo(withQuery('/task/unionMine/details', { orderNo })),
    审核: openVoucher(3, 1),
    查看凭证: openVoucher(2, 1),
  },
  payment: {
    endpoint: 'postTa_utHandlePay',
    kind: 'uniontask',
    page: '/task/unionMine/release',
    order: ({ order_no, pay_price: amount }) => ({ order_no, amount }),
    request: ({ order_no, amount: pay_price }, pay_type) => ({ order_no, pay_type, pay_price }),
    stateOf: askPayment(({ order_status, pay_status }) => {
      const hasEnded = Number(order_status) === 6
      if (Number(pay_status) === 1) return hasEnded ? 'ended' : 'paid' // The refund may still be on the way.
      return hasEnded ? 'closed' : Number(order_status) === 0 ? 'payable' : 'unknown'
    }),
  },
})

/** The payment of a worker's surcharge. The task continues once it is paid. */
export const topUpPayment = {
  ...published.payment,
  endpoint: 'postTa_utAddPricePay',
  service: 'taskTopUp',
  paid: { order_status: 2 },
  stateOf: askPayment(({ order_status, add_price }) => {
    if (Number(order_status) === 7) return 'payable'
    if (![2, 3, 4, 5, 6].includes(Number(order_status))) return 'unknown'
    // A refused surcharge leaves the same states, but no `add_price`.
    if (!Number(add_price)) return 'closed'
    return Number(order_status) === 6 ? 'ended' : 'paid'
  }),
} satisfies Partial<OrderPayment<TaskOrder>>
