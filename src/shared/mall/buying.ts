import { post } from '@/api'
import { globalEvents } from '@/common/events'
import { showToast, textOf } from '@/common/feedback'
import { jumpTo, onReturnFromLogin } from '@/common/navigation'
import { useWriteLock } from '@/common/writeLock'
import { checkoutLines } from '@/kits/goods/checkoutLines'
import { isForSale, useSkus, type LoadedGoods } from '@/kits/goods/goodsPage'
import { useOptions, type MallSku } from '@/kits/goods/options'
import type { MallGoods } from './mallGoods'

/**
 * "Add to cart" and "buy now" on a goods page, through the options sheet if the goods have options. In a raffle (with the id `aid`), all
 * options cost the same.
 */
export function useBuying(goods: LoadedGoods<MallGoods>, raffle?: { aid: string }) {
  const skus = useSkus<MallSku>(goods, 'get', 'getSh_goodsSku', { good_id: goods.id })
  const options = useOptions(skus, {
    offered: () => Number(goods.value?.is_multi_spec) === 1,
    limits() {
      const { is_by_limit, once_min_by_count: least, once_max_by_count: most } = goods.value ?? {}
      return Number(is_by_limit) === 1 ? { least, most } : {}
    },
  })
  const cartLock = useWriteLock()
  // The price can depend on the member's level.
  onReturnFromLogin(() => {
    skus.value = undefined
    void goods.load()
    void skus.load()
  })

  function order({ id, price, weight, line_price, level_buy_price }: MallSku) {
    if (!isForSale(goods.value!) || !options.isEnough()) return
    const { spid, goods_type, min_price, green_pass } = goods.value!
    const isPackage = Number(goods_type) === 12
    options.shown = false
    if (raffle && isPackage) return showToast('此商品禁止团购专区购买')
    checkoutLines.leave([{
      goods_id: goods.id, goods_sku_id: id, price, weight, line_price, level_buy_price, spid, number: options.quantity, cart_id: '',
      ...raffle && { ...raffle, price: min_price, green_pass },
    }])
    jumpTo(raffle ? '/sansan/groupMall/confirmOrder' : isPackage ? '/sansan/green/confirmOrder' : '/pages/order/confirmOrder')
  }

  function getZqShopMpUserCartAdd({ id }: MallSku) {
    // For goods without options, the stock check is left to the backend.
    if (options.shown && !options.isEnough()) return
    const { spid, param_form } = goods.value!
    if (param_form?.length) return showToast('此商品有必填参数无法添加购物车')
    void cartLock.send(() => post('postCa_add', { spid, sku_id: id, number: options.quantity }))?.then(reply => {
      showToast(textOf(reply))
      if (reply.code !== 200) return
      globalEvents.emit('cartFilled')
      options.shown = false
      options.reset()
    })
  }

  return {
    options,
    cartLock,
    onClickAddCart: () => options.choose(getZqShopMpUserCartAdd, { button: '加入购车' }),
    buyGoods: () => options.choose(order, { button: '立即购买' }),
  }
}
