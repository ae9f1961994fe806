/*
 * Serves filling stations, payment links and fuel orders of an outside provider. A station's price
 * is the grade's guide price less the discount in its row of `names`, and the order list works
 * back from the same two figures to litres and the amount paid. The row index makes the storeId
 * and is what an order's `what` refers to, so rows may be added at the end but not moved.
 */
import { ownBooks } from '../../books'
import { around } from '../../kits/around'
import { yuan } from '../../money'
import { logoPicture } from '../../pictures'
import { blame, refuse, type Service } from '../../server/call'
import { webPage } from '../../server/webPage'
import { timeText } from '../../times'
import { ownOrders, seedOutsideOrders } from './outsideOrders'

/** Each grade's name at the provider, and its guide price per litre in cents. */
const fuels: Record<string, [itemName: string, guide: number]> = {
  '0#': ['0号柴油', 752], '92#': ['92号车用汽油', 789], '95#': ['95号车用汽油', 840],
}

/** "name|cents below the guide price|offers" */
const names = [
  '蓝鲸石油 文三路站|38|新人立减 10 元 满 200 减 8', '长风能源 城西站|52|夜间加油再减 0.1 元/升', '北辰加油站|15|', '安途石油 环城北路站|25|满 300 送洗车',
  '远山能源 大学城站|41|会员日每升再减 0.2 元 可开电子发票 周三周六全天有效 每车每日限一次', '江南石油 滨江站|18|', '鹿野加油站|66|自助加油每升减 0.3 元',
  '蓝鲸石油 机场高速站|12|便利店满 30 减 5', '晨光能源 南站|47|', '青松石油 东湖站|33|满 250 减 12', '长风能源 科技园站|55|积分双倍', '四季加油站|8|',
  '安途石油 港口站|60|柴油专享价', '远山能源 体育馆站|29|',
]

/**
 * Five prices keep `what` within 0 to 4, well inside `names`.
 */
export const refuellingBooks = ownBooks(() => ({
  /** 1: the amount paid is also charged in points. */
  point_switch: 1 as 0 | 1,
  /** 0 unpaid, 1 paid, 2 refunded. */
  orders: seedOutsideOrders({ prefix: 'XJ', states: [1, 1, 2, 1, 0, 1], unpaid: [0], settled: [1], prices: [200_00, 300_00, 158_60, 250_00, 99_90] }),
}))

/** Filling stations of an outside provider. Users pay on the provider's pages. */
export const refuelling: Service = {
  guest: {
    getTa_xjStation({ params }) {
      const place = { lng: Number(params.text('lon')), lat: Number(params.text('lat')) }
      const [itemName, guide] = fuels[params.choice('oil', Object.keys(fuels))]!
      // Kilometres become metres to match `away`; without a distance, Infinity lets all stations
      // through.
      const reach = params.choice('distance', [5, 10, 30], { or: Infinity }) * 1000
      const order = params.choice('order_by', ['distance', 'price'], { or: undefined })
      // The index is stored in the row before filtering and sorting, because storeId, logo and
      // address are derived from it later.
      const rows = names.map((line, at) => {
        const [storeName = '', below, huiLabels] = line.split('|')
        return { at, storeName, price: guide - Number(below), huiLabels, ...around(place, at) }
      }).filter(({ away }) => away <= reach)
      // Cheapest first; any other choice leaves the order of `names`. It has to happen before
      // paging, or only one page would be sorted.
      if (order === 'price') rows.sort((a, b) => a.price - b.price)
      return params.pageOf(rows, 10, 'page_size').map(({ at, storeName, price, huiLabels, away, street, longitude, latitude }) => ({
        storeId: `S${5100 + at}`, storeName, storeLogo: at % 5 === 2 ? '' : logoPicture(storeName.split(' ')[0]!), storePrice: yuan(price), cityPrice: yuan(guide),
        itemName, address: `${street} ${12 + at * 17} 号`, distance: away / 1000, lat: String(latitude), lon: String(longitude), huiLabels,
      }))
    },
  },

  member: {
    getTa_xjGetPoint: ({ books }) => {
      const { point_switch } = refuellingBooks(books)
      // A switch that is off is reported as null, not as an object holding 0.
      return point_switch ? { point_switch } : null
    },

    getTa_xjGetUrl({ params }) {
      params.text('lat')
      params.text('lon')
      const [storeId, oil] = [params.text('storeId'), params.text('oil')]
      // `oil` is the provider's name for the grade, such as 92号车用汽油, not the key 92# that the
      // station list takes.
      if (!Object.values(fuels).some(([itemName]) => itemName === oil)) blame(`no fuel of the station: ${oil}`)
      // S5102 is the third row of `names`; the list still shows it, and the refusal comes only
      // when a user goes to pay.
      if (storeId === 'S5102') refuse('该油站暂停营业')
      // The provider's page uses hash routing.
      return { link: `${webPage('加油下单')}&store=${storeId}&oil=${encodeURIComponent(oil)}#/pay?gun=1&from=app` }
    },

    getTa_xjOrderList(call) {
      const status = call.params.choice('status', ['paid', 'returned'], { or: undefined })
      const codes = { paid: [1], returned: [2] }
      // Unpaid orders match neither code, so they appear only when no status is given.
      const rows = ownOrders(call, refuellingBooks(call.books).orders).filter(order => !status || codes[status].includes(order.status))
      return {
        list: call.params.pageOf(rows).map(({ number, what, status: state, pay_price, pay_time, created_at }) => {
          // Grades repeat every three products: 0 and 3 are diesel, 1 and 4 are 92, 2 is 95.
          const [itemName, guide] = Object.values(fuels)[what % 3]!
          const [storeName, below] = names[what]!.split('|')
          // For `what` 1, 30,000 cents at 789 a litre is about 38.02 litres; 52 cents off each
          // makes 1,977, so realMoney is 28,023. Both amounts stay in cents, and yuan only gives
          // the litres two decimals.
          const litres = pay_price / guide
          return {
            orderId: number, cityName: '杭州市', storeName, payStatus: state ? 1 : 0, refundStatus: state === 2 ? 1 : 0,
            gunNo: 1 + what * 2, itemName, quantity: yuan(Math.round(litres * 100)), totalMoney: pay_price,
            realMoney: state ? pay_price - Math.round(litres * Number(below)) : 0,
            payTime: timeText(pay_time), refundTime: state === 2 ? timeText(created_at + 7_200_000) : '',
          }
        }),
      }
    },
  },
}
