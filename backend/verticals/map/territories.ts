/*
 * Sells map districts to members and lets the owner put one up for sale or change its board
 * picture. Handlers reach a district through territoryOf, which creates the record on first use.
 * An order holds that same record, so payment can change the owner directly and find rival orders
 * by comparing references.
 */
import type { Books } from '../../books'
import { orderBook } from '../../kits/orderBook'
import { move, yuan } from '../../money'
import { blame, refuse, type MemberCall, type Service } from '../../server/call'
import { mapBooks, personOf, type Territory, type TerritoryOrder } from './books'
import { regionOf } from './envelopes'
import { agreementTexts } from './seed'

const book = orderBook<TerritoryOrder>('redMapTerritory', {
  name: '购买领地', prefix: 'LD', orders: books => mapBooks(books).territoryOrders, unpaid: 0, paid: 1, closed: 2,
  // The seller must be looked up before Object.assign overwrites `lord`. An order names its buyer
  // by `no` while `lord` holds a `uid`, hence the second lookup. A district without an owner pays
  // nobody.
  onPaid(order, books) {
    const { territory, user: buyer, pay_price } = order
    const before = books.users.find(({ uid }) => uid === territory.lord)
    if (before) move(books, before, 'credit2', pay_price, { type: 2, name: '出售领地' })
    Object.assign(territory, { lord: books.users.find(({ no }) => no === buyer)!.uid, for_sale: false, board: '' })
    // A territory has only one owner: close the other unpaid orders for it.
    for (const each of mapBooks(books).territoryOrders) if (each.territory === territory && !each.order_status) each.order_status = 2
  },
})

/** Districts that nobody has bought yet are for sale. */
function territoryOf(books: Books, area: string): Territory {
  const { territories } = mapBooks(books)
  const known = territories.find(each => each.area === area)
  if (known) return known
  // The starting price depends on the area code alone: 330106 % 9 is 4, so 66.00 + 4 * 11.00 gives
  // 110.00. The range is 66.00 to 154.00.
  const fresh = { area, price: 66_00 + (Number(area) % 9) * 11_00, board: '', for_sale: true }
  territories.push(fresh)
  return fresh
}

/**
 * A district that nobody owns has no `lord`, so it is refused here too.
 */
function ownTerritory({ books, params, user }: MemberCall): Territory {
  const territory = territoryOf(books, params.text('id'))
  return territory.lord === user.uid ? territory : refuse('只有领主可以操作')
}

export const territories: Service = {
  guest: {
    postMa_TerritoryPrice(call) {
      const { books, user } = call
      const { area, price, lord, board, for_sale } = territoryOf(books, regionOf(call))
      const { avatar = '', nickname = '' } = lord ? personOf(books, lord) : {}
      // Without the Boolean test, a guest looking at an unowned district would match undefined
      // with undefined and get lord_flag 1.
      return {
        id: area, uid: lord ?? '', avatar, nickname, price: yuan(price), content: board, lord_flag: Number(Boolean(lord) && lord === user?.uid), sale_flag: Number(for_sale),
      }
    },
    postMa_TerritoryRule: ({ params }) => ({ content: params.choice('type', [1, 2]) === 1 ? agreementTexts.rule : agreementTexts.agreement }),
  },

  member: {
    postMa_TerritoryPlaceOrder(call) {
      const territory = territoryOf(call.books, regionOf(call))
      if (!territory.for_sale || territory.lord === call.user.uid) refuse('该领地暂不出售')
      // The buyer must have seen the current price, because the order is made with the stored one.
      if (call.params.amount('price') !== territory.price) blame('another price', '价格已变更，请刷新')
      return { order_no: book.add(call, { territory, pay_price: territory.price }).order_no }
    },

    postMa_TerritoryHandlePay: call => book.pay(call, { money: 'pay_price' }),

    postMa_TerritorySale(call) {
      ownTerritory(call).for_sale = true
    },

    postMa_TerritoryBoard(call) {
      // Stores the path alone, without host or query. The URL constructor throws if the text is
      // not an absolute URL.
      ownTerritory(call).board = new URL(call.params.text('content')).pathname
    },
  },
}
