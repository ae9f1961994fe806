type State = number | string

/** Labels by `order_status`, the status of the booking. */
export const bookingStates = ['待付款', '正常', '已取消', '已完成', '已退款', '待补价']

/** Labels by `cloud_status`, the courier's progress. */
export const courierStates = ['已付款，待接单', '待接单', '已接单', '已到店', '配送中', '正常签收', '退回签收', '用户退款', '三方取消']

/** One label for both statuses; "" if unknown. */
export const courierState = ({ order_status, cloud_status }: { order_status: State; cloud_status: State }): string =>
  (Number(order_status) === 1 ? courierStates[Number(cloud_status)] : bookingStates[Number(order_status)]) ?? ''
