/*
 * Manages the cart lines that all users share in `books.sales.cart`. Each line refers to the goods
 * and SKU objects of the mall, so prices and stock are read live when the cart is shown. Adding
 * and editing check the stock but don't reserve any, and handlers that take line ids resolve them
 * through `ownLines`.
 */
import { yuan } from '../money'
import type { CartLine } from '../seed/sales'
import { Done, blame, refuse, type MemberCall, type Service } from '../server/call'

export const cart: Service = {
  member: {
    /** The user's cart, grouped by merchant, most recently added first. */
    postCa_index({ books, params, user }) {
      const own = books.sales.cart.filter(each => each.user === user.no).reverse()
      // A Set keeps insertion order, so merchants are ordered by their latest line. Paging below
      // counts merchants, not lines: a page size of 10 can return more than 10 goods.
      const merchants = [...new Set(own.map(each => each.goods.spid))]
      return {
        list: params.pageOf(merchants).map(spid => {
          const { name, logo } = books.mall.merchants.find(({ id }) => id === spid)!
          return { merchant_name: name, merchant_logo: logo, goods_list: own.filter(each => each.goods.spid === spid).map(cartRow) }
        }),
      }
    },

    /** Adding a SKU that is already in the cart increases that line's quantity. */
    postCa_add({ books, params, user }) {
      const spid = params.id('spid')
      const skuId = params.id('sku_id')
      const number = params.integer('number', { min: 1, max: 9999 })
      const goods = books.mall.goods.find(each => each.sku_list.some(({ id }) => id === skuId)) ?? blame(`no such SKU: ${skuId}`)
      if (goods.spid !== spid) blame(`SKU ${skuId} isn't sold by merchant ${spid}`)
      if (!goods.status) refuse('商品已下架')
      // The cart has no place for the values of an order form, so such goods can't be added.
      if (goods.param_form.length) blame('what needs order parameters was put into the cart')
      const sku = goods.sku_list.find(({ id }) => id === skuId)!
      // Matches the SKU by identity, which works because lines hold the mall's own objects.
      const known = books.sales.cart.find(each => each.user === user.no && each.sku === sku)
      // Counts what is already in the cart: with a stock of 5 and 3 in the line, adding 3 makes 6
      // and is refused, while adding 2 passes.
      if ((known?.number ?? 0) + number > sku.stock) refuse('库存不足')
      if (known) known.number += number
      else books.sales.cart.push({ id: ++books.sales.lastCartId, user: user.no, goods, sku, number, is_select: 1 })
      return new Done('加入购物车成功')
    },

    postCa_select(call) {
      const is_select = call.params.choice('is_select', [0, 1] as const)
      // All ids are resolved before the loop starts, so one missing line refuses the request
      // without changing the others.
      for (const line of ownLines(call, 'ids')) line.is_select = is_select
    },

    postCa_edit(call) {
      call.params.choice('opType', ['eq'])
      const number = call.params.integer('opVal', { min: 1, max: 9999 })
      const [line] = ownLines(call, 'id')
      if (number > line!.sku.stock) refuse('库存不足')
      // Replaces the quantity, whereas `postCa_add` adds to it.
      line!.number = number
    },

    postCa_delete(call) {
      const gone = ownLines(call, 'ids')
      // Assigns a new array, so code must read `books.sales.cart` afresh instead of keeping a
      // reference.
      call.books.sales.cart = call.books.sales.cart.filter(each => !gone.includes(each))
      return new Done('删除成功')
    },
  },
}

/**
 * The user's cart lines for a comma-separated list of ids. A missing line is not a client fault: it may just have been deleted or ordered,
 * possibly on another phone.
 */
function ownLines({ books, params, user }: MemberCall, field: string): CartLine[] {
  const own = books.sales.cart.filter(each => each.user === user.no)
  return params.text(field).split(',').map(id =>
    own.find(each => String(each.id) === id) ?? refuse('购物车已更新，请刷新'))
}

/**
 * Prices leave as yuan text or numbers from `yuan`, and `status` is 1 only if the goods are on
 * sale and this SKU has stock; a listed product with stock 0 gives 0.
 */
function cartRow({ id, goods, sku, number, is_select }: CartLine) {
  return {
    id, goods_id: goods.id, sku_id: sku.id, spid: goods.spid, title: goods.title,
    main_img: sku.spec_img, spec_param: sku.spec_values,
    price: yuan(sku.price), level_buy_price: yuan(sku.level_buy_price), open_level_buy: goods.open_level_buy,
    number, stock: sku.stock, is_select,
    status: Number(goods.status && sku.stock > 0),
  }
}
