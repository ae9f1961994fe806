/*
 * Dials the courier's number, or shows a toast without one.
 */
import { makeTel } from '@/common/dial'
import { showToast } from '@/common/feedback'

export const callCourier = ({ delivery_phone }: { delivery_phone?: string }) =>
  (delivery_phone ? void makeTel(delivery_phone) : showToast('暂无快递员电话'))
