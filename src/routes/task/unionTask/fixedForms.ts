import { usePublishing } from './publishing'
import { formItem, type TaskKind } from './taskForm'

/** Per-row overrides of the label and placeholder, which default to the item's name. */
export type RowTexts = Record<string, {
  label?: string
  placeholder?: string
  note?: string
  /** The value is picked on a map. */
  place?: boolean
}>

const usual: RowTexts = { 赏金: { placeholder: '请填写赏金金额' }, 失效时间: { label: '订单失效时间' } }

/** A built-in form. Its items are entered, published and shown in this order. */
function fixedForm(title: string, kind: TaskKind, items: [type: string, name: string][], texts: RowTexts = {}) {
  return { title, texts: { ...usual, ...texts }, use: () => usePublishing(kind, items.map(([type, name]) => formItem(type, name))) }
}

const pickup = (title: string, kind: TaskKind, entries: string, weight: string) => fixedForm(title, kind, [
  ['address', '收件地址'], ['time', '取货时间'], ['child', entries], ['textarea', '其他信息'], ['end_time', '失效时间'], ['balance', '赏金'],
], { [entries]: { label: weight } })

export const fixedForms = {
  take: pickup('取快递', 2, '物品信息', '物品重量'),
  takeout: pickup('取外卖', 5, '外卖信息', '外卖重量'),
  deliver: fixedForm('帮我送', 3, [
    ['address', '取件地址'], ['address', '收件地址'], ['textarea', '需求信息'], ['image', '图片'], ['time', '取货时间'], ['select_type', '物品类型'],
    ['select_kg', '物品重量'], ['end_time', '失效时间'], ['balance', '赏金'],
  ], {
    取件地址: { label: '取件人信息', placeholder: '请选择取件人信息' },
    收件地址: { label: '收件人信息', placeholder: '请选择收件人信息' },
    需求信息: { placeholder: '请输入需求信息和上传图片;如:取件码,备注事项' },
  }),
  buy: fixedForm('帮我买', 4, [
    ['textarea', '需求信息'], ['text', '店铺名称'], ['text', '店铺地址'], ['address', '收件地址'], ['time', '任务时间'], ['number', '商品总金额'],
    ['select_kg', '物品重量'], ['end_time', '失效时间'], ['balance', '赏金'],
  ], {
    需求信息: { placeholder: '请输入要购买物品的名称、数量、备注' },
    店铺名称: { placeholder: '请填写店铺名称' },
    店铺地址: { place: true },
    收件地址: { placeholder: '请选择收件人信息' },
    商品总金额: { placeholder: '请填写商品总金额', note: '如实填写金额,以免引起纠纷,实际费用以购买小票为准' },
  }),
}
