import { ownBooks } from '../../books'
import { seedAddresses } from '../../seed/addresses'
import { seedCategories, seedChannels, seedOrders, type CourierOrder, type Surcharge } from './seed'

/** Carriers, their prices and the parcel orders. Senders and receivers come from the platform's shared address book. */
export const expressBooks = ownBooks(() => {
  const channels = seedChannels()
  return {
    channels,
    categories: seedCategories() as Record<number, string>,
    orders: seedOrders(channels, seedAddresses()),
    /** The send form's notice; "" uses the client's default. */
    notice: '',
    /** Shown over the send form while its `status` is 1. */
    campaign: {
      status: 0, company_list: ['北辰快递', '青鸟速递', '云驰快运'], new_user_discount: 3, order_discount: 0, order_num: 0,
      custom_back_img: '', custom_back_title: '新人寄件礼', custom_back_button: '马上去寄',
    },
    /** Points earned per yuan paid. */
    award: 1,
  }
})

export const surchargeSum = ({ freight, packing, returning, insurance }: Surcharge) => freight + packing + returning + insurance

/** Simulates the carrier finding a parcel heavier than declared. The sender can't send anything else until the surcharge is paid. */
export function foundHeavier(order: CourierOrder, kilos: number): void {
  const freight = order.channel.more * kilos
  const surcharge: Surcharge = { kilos, freight, packing: 1_00, returning: 0, insurance: 0, paid: false }
  Object.assign(order, { order_status: 99, status_code: 2, surcharge })
}
