import { post, type EndpointKey } from '@/api'
import { useOrderLists } from '@/kits/orders/orderLists'
import { orderStatusLabel, type MallOrder } from './orders'

/** `type` is the order status that the backend filters by. */
const tabs = [
  { name: '全部', type: 0 }, { name: '待付款', type: 1 }, { name: '待发货', type: 2 },
  { name: '待收货', type: 3 }, { name: '已完成', type: 5 }, { name: '已取消', type: 6 },
]

/** Tabbed lists of mall orders from one list endpoint. `filter` returns extra request fields. */
export const useMallLists = (endpoint: EndpointKey, filter: () => object, first = 0) => useOrderLists({
  tabs,
  first: tabs[first] ? first : 0,
  request: (page, { type: order_status }, quiet) =>
    post<{ list: MallOrder[] }>(endpoint, { page, pageSize: 10, order_status, ...filter() }, quiet),
  rows: ({ data }) => data.list,
  id: order => order.order_no,
  // A cancelled order stays visible in its current tab.
  belongs: ({ order_status }, { type }) => !type || Number(order_status) === 6 || orderStatusLabel(order_status) === orderStatusLabel(type),
})
