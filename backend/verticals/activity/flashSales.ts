import type { Books } from '../../books'
import { yuan } from '../../money'
import type { Goods } from '../../seed/goods'
import { blame, refuse, type Service } from '../../server/call'
import { quoteLines, quoteReply } from '../../services/order'
import { minOf, showGoods } from '../../services/shop'
import { timeText } from '../../times'
import { activityBooks } from './books'
import type { FlashSale } from './flashSeed'

const clock = (time: number) => timeText(time).slice(11, 16)
const runs = ({ starts_at, ends_at }: FlashSale) => starts_at <= Date.now() && Date.now() < ends_at
const stockOf = ({ sku_list }: Goods) => sku_list.reduce((sum, { stock }) => sum + stock, 0)

function findSale(books: Books, id: number): { sale: FlashSale; goods: Goods } | undefined {
  for (const sale of activityBooks(books).flashSales) {
    const goods = sale.goods.find(each => each.id === id)
    if (goods) return { sale, goods }
  }
}

showGoods((books, id) => {
  const found = findSale(books, id)
  if (!found) return
  const { sale, goods } = found
  const { starts_at, ends_at } = sale
  const begun = Date.now() >= starts_at
  return { goods, more: Date.now() < ends_at ? {
    seckill: {
      seckill_limit_time: (begun ? ends_at : starts_at) / 1000, text: begun ? '距结束还剩' : '距开始还剩',
      time_text: begun ? '结束时间:' : '开始时间:', begin_time: timeText(begun ? ends_at : starts_at).slice(5, 16),
      min_price: yuan(minOf(goods, 'price')), original_min_price: yuan(minOf(goods, 'line_price')),
    },
  } : {} }
})

export const flashSales: Service = {
  guest: {
    getSec_list: ({ books }) => activityBooks(books).flashSales.filter(({ ends_at }) => ends_at > Date.now()).map(sale => ({
      title: clock(sale.starts_at), second_title: runs(sale) ? '抢购中' : '即将开始', hot: runs(sale) ? 2 : 1,
      type: 1, time: clock(sale.starts_at), date: timeText(sale.starts_at).slice(0, 10),
    })),

    getSec_dataList({ books, params }) {
      const [date, time] = [params.text('date'), params.text('time')]
      const sale = activityBooks(books).flashSales.find(({ starts_at }) => timeText(starts_at).startsWith(`${date} ${time}`))
      const rows = params.pageOf(sale?.goods ?? [])
      return { count: rows.length, data: rows.map(goods => ({
        goods_id: goods.id, main_img: goods.main_img, title: goods.title, min_price: yuan(minOf(goods, 'price')),
        original_min_price: yuan(minOf(goods, 'line_price')), sale_num: goods.sale_num, sale_person_num: goods.sale_num,
        buy_rate: Math.round(goods.sale_num * 100 / (goods.sale_num + stockOf(goods) || 1)), is_sold_out: Number(!stockOf(goods)),
      })) }
    },
  },

  member: {
    postSec_seckillPay(call) {
      const { books, params } = call
      const lines = params.list('goods_list').map(line => {
        const id = line.id('goods_id')
        const { sale, goods } = findSale(books, id) ?? refuse('秒杀商品已下架')
        if (Date.now() < sale.starts_at) refuse('秒杀还未开始')
        if (!runs(sale)) refuse('秒杀已结束')
        const sku = goods.sku_list.find(each => each.id === line.id('goods_sku_id')) ?? blame(`flash goods ${id} have no such SKU`)
        if (line.integer('number') !== 1) blame('a flash sale sells one each')
        if (!sku.stock) refuse('手慢了，商品已抢完')
        return { goods, sku, number: 1 }
      })
      return { ...quoteReply(books, quoteLines(call, lines, { order: { order_type: 4 } })), preferential_type: 0 }
    },
  },
}
