import { ownBooks } from '../../books'
import { seedAddresses } from '../../seed/addresses'
import { seedCategories, seedChannels, seedOrders, type CourierOrder, type Surcharge } from './seed'

/** Who carries parcels at which price, and who has sent what. Senders and receivers stand in the platform's one list of addresses. */
export const expressBooks = ownBooks(() => {
  const channels = seedChannels()
  return {
    channels,
    categories: seedCategories() as Record<number, string>,
    orders: seedOrders(channels, seedAddresses()),
    /** What the send form's notice says, "" for its own. */
    notice: '',
    /** Shows over the send form while its `status` is 1. */
    campaign: {
      status: 0, company_list: ['北辰快递', '青鸟速递', '云驰快运'], new_user_discount: 3, order_discount: 0, order_num: 0,
      custom_back_img: '', custom_back_title: '新人寄件礼', custom_back_button: '马上去寄',
    },
    /** Points that a paid order earns for each yuan. */
    award: 1,
  }
})

export const surchargeSum = ({ freight, packing, returning, insurance }: Surcharge) => freight + packing + returning + insurance

/** The carrier weighs a parcel and finds it heavier than it was said to be: until that is paid, its sender can send nothing else. */
export function foundHeavier(order: CourierOrder, kilos: number): void {
  const freight = order.channel.more * kilos
  const surcharge: Surcharge = { kilos, freight, packing: 1_00, returning: 0, insurance: 0, paid: false }
  Object.assign(order, { order_status: 99, status_code: 2, surcharge })
}
