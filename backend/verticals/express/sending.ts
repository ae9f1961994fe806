import type { Service } from '../../server/call'
import { expressBooks } from './books'

export const sending: Service = {
  guest: {
    postEx_productCategory: ({ books }) => expressBooks(books).categories,
    postEx_messageRemark: () => ['请带上文件袋', '到达前请电话联系', '物品易碎，请小心轻放', '请放在门口', '需要纸箱包装'],
  },
  member: {
    /** Parcels that wait for a surcharge, and the courier campaign. */
    postEx_checkOrder({ books, user }) {
      const { orders, notice } = expressBooks(books)
      const count = orders.filter(each => each.user === user.no && each.order_status === 99).length
      return { notice, count, supplement_index_pop: count ? 1 : 0, express: { status: 0 } }
    },
  },
}
