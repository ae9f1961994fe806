import { ref, shallowRef, type Ref } from 'vue'
import { joined, post } from '@/api'
import { showLoad, showToast } from '@/common/feedback'
import { askForLogin, jumpTo } from '@/common/navigation'
import { isLogin } from '@/common/session'
import { useWriteLock } from '@/common/writeLock'
import { checkoutLines } from '@/kits/checkout/checkoutLines'
import { useSkuChoice, type MallSku } from '@/kits/goods/skus'
import type { MallGoods } from './mallGoods'

const tooMany = '超出最大库存'

/** From a goods page into the cart or straight to the checkout, by way of the options where there are any. */
export function useBuying(goodsId: Ref<string>, detail: Readonly<Ref<MallGoods | undefined>>) {
  const choice = useSkuChoice()
  const shopCarBox = ref(false)
  /** What the options were opened for: 1 the cart, 2 the checkout. */
  const chooseGoodType = ref<1 | 2>(1)
  const skus = shallowRef<MallSku[]>()
  const cartLock = useWriteLock()

  async function getGoodsSku() {
    const { code, data } = await joined<{ list?: MallSku[] }>('get', 'getSh_goodsSku', { good_id: goodsId.value })
    if (code !== 200) return
    skus.value = data.list ?? []
    choice.offer(skus.value)
  }

  /** Whoever taps before the SKUs are there waits for them; where their reply was lost, they are asked for again. */
  async function choose(type: 1 | 2) {
    if (!isLogin()) return askForLogin()
    if (!skus.value) {
      showLoad()
      await getGoodsSku()
    }
    chooseGoodType.value = type
    if (Number(detail.value?.is_multi_spec) === 1) return void (shopCarBox.value = true)
    const chooseSku = skus.value?.length === 1 ? skus.value[0] : undefined
    if (!chooseSku) showToast(tooMany)
    else if (type === 1) getZqShopMpUserCartAdd(chooseSku)
    else order(chooseSku)
  }

  function confimChooseGood() {
    const chooseSku = choice.sku
    if (chooseGoodType.value === 2) order(chooseSku)
    else if (isInStock(chooseSku)) getZqShopMpUserCartAdd(chooseSku)
  }

  function isInStock(sku?: MallSku): sku is MallSku {
    const enough = Number(sku?.stock) >= choice.quantity
    if (!enough) showToast(tooMany)
    return enough
  }

  function order(sku?: MallSku) {
    if (!isInStock(sku)) return
    const { id, price, weight, line_price, level_buy_price } = sku
    const { spid, goods_type } = detail.value!
    shopCarBox.value = false
    checkoutLines.leave([
      { goods_id: goodsId.value, goods_sku_id: id, price, weight, line_price, level_buy_price, spid, number: choice.quantity, cart_id: '' },
    ])
    jumpTo(Number(goods_type) === 12 ? '/sansan/green/confirmOrder' : '/pages/order/confirmOrder')
  }

  function getZqShopMpUserCartAdd({ id }: MallSku) {
    const { spid, param_form } = detail.value!
    if (param_form?.length) return showToast('此商品有必填参数无法添加购物车')
    void cartLock.send(() => post('postCa_add', { spid, sku_id: id, number: choice.quantity }))?.then(({ code, msg }) => {
      showToast(msg)
      if (code !== 200) return
      shopCarBox.value = false
      choice.chooseGroup(0)
    })
  }

  return {
    choice, shopCarBox, chooseGoodType, cartLock, getGoodsSku, confimChooseGood,
    onClickAddCart: () => choose(1),
    buyGoods: () => choose(2),
  }
}
