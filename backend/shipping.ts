/*
 * Marks an order as shipped and, unless it is virtual, gives it a parcel number made from the
 * shipping time and its first line.
 */
import { parcelNumber } from './kits/parcels'
import type { Order } from './seed/sales'

/** Card codes and trips aren't shipped. */
export const isVirtual = ({ virtual_cards, order_type }: Order) => Boolean(virtual_cards) || order_type === 11

export function ship(order: Order, shipped_at = Date.now()): void {
  Object.assign(order, { order_status: 3, shipped_at })
  if (!isVirtual(order)) order.express = { no: parcelNumber(shipped_at, order.lines[0]!.goods.id), company: '顺丰速运' }
}
