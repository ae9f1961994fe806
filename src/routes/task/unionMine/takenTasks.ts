import { jumpTo, withQuery } from '@/common/navigation'
import { orderKind } from '@/kits/orders/orderKind'
import { openVoucher, typeName, type TaskOrder, type WorkerTaskDetail } from './taskOrders'

type Step = '申请补差' | '提交凭证' | '查看凭证'

/** Task orders from the worker's side. */
export const taken = orderKind<TaskOrder, Step, WorkerTaskDetail>({
  id: 'order_no',
  states: {
    2: {
      label: '已接单', open: true, picture: 'jinxing', hint: '已接单，记得做任务哟～',
      buttons: ({ add_price }) => (Number(add_price) ? ['提交凭证'] : ['申请补差', '提交凭证']),
    },
    3: { label: '待审核', title: '发布人审核中', open: true, picture: 'shenhe', hint: '您已提交凭证，等待发布人审核.', buttons: ['查看凭证'] },
    4: { label: '已完成', picture: 'jiaoyichenggong', hint: '您完成了任务,佣金已发放', buttons: ['查看凭证'] },
    5: { label: '平台审核中', open: true, picture: 'yichang', hint: '发布人审核失败,平台确认中', buttons: ['查看凭证'] },
    6: { label: '失败/取消', title: '任务失败/取消', picture: 'cacel', hint: '您未做好任务或者任务取消~', buttons: ['查看凭证'] },
    7: { label: '待补差', open: true, picture: 'yichang', hint: '等待发布人补差中...' },
  },
  list: {
    endpoint: 'getTa_utOrders', fields: { type: 2 }, tabAs: 'status',
    tabs: { '全部': -1, '已接单': 2, '待补差': 7, '待审核': 3, '平台审核中': 5, '已完成': 4, '失败/取消': 6 },
    rows: ({ orders }: { orders: TaskOrder[] }) => orders,
  },
  detail: { endpoint: 'getTa_utWorkerDetail', method: 'get' },
  next: ['提交凭证'],
  actions: {
    申请补差: order => jumpTo(withQuery('/task/unionMine/differences', { orderNo: order.order_no, name: typeName(order) })),
    提交凭证: openVoucher(1, 2),
    查看凭证: openVoucher(2, 2),
  },
})
