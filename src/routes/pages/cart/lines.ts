import { post, settled } from '@/api'
import { known } from '@/common/utils'
import { specText, type SpecValue } from '@/kits/goods/options'

export interface CartLine {
  id: number | string
  goods_id: number | string
  sku_id: number | string
  spid: number | string
  title: string
  main_img: string
  spec_param: SpecValue[]
  price: string
  level_buy_price: string
  /** 1: members pay `level_buy_price`. */
  open_level_buy: number | string
  number: number | string
  stock: number | string
  /** 0: no longer available. */
  status: number | string
  is_select: number | string
}

export interface CartShop {
  merchant_logo: string
  merchant_name: string
  goods_list: CartLine[]
}

export const isSelected = ({ is_select }: CartLine) => Number(is_select) === 1
export const isValid = ({ status }: CartLine) => Number(status) !== 0
export const unitPrice = ({ open_level_buy, level_buy_price, price }: CartLine) => (Number(open_level_buy) === 1 ? level_buy_price : price)
export const optionText = ({ spec_param }: CartLine) => spec_param?.map(each => known`${specText(each, '：')}；`).join('')

/**
 * Changes a cart line's quantity optimistically. Requests are sent one at a time, so that the last tap wins. If one fails, the quantity
 * reverts to the last confirmed value.
 */
export function useQuantities() {
  const changing = new Set<CartLine>()

  return async (line: CartLine, step: 1 | -1): Promise<void> => {
    let known = Number(line.number)
    // The stock may be lower than the quantity in the cart.
    line.number = Math.max(1, Math.min(known + step, Number(line.stock)))
    if (changing.has(line)) return
    changing.add(line)
    while (line.number !== known) {
      const wanted = Number(line.number)
      const { reply } = await settled(post('postCa_edit', { id: line.id, opType: 'eq', opVal: wanted }))
      if (reply?.code === 200) known = wanted
      else line.number = known
    }
    changing.delete(line)
  }
}
