import { orderKind } from '@/kits/orders/orderKind'

/** The fields of a task's proof. Each task names the ones that it requires. */
export const proofFields = [
  { key: 'mobile', label: '手机号', placeholder: '请输入手机号', missing: '请填写手机号' },
  { key: 'name', label: '姓名', placeholder: '请输入姓名', missing: '请填写姓名' },
  { key: 'text1', label: '备注1', placeholder: '请输入备注', missing: '请填写备注1', lines: true },
  { key: 'text2', label: '备注2', placeholder: '请输入备注', missing: '请填写备注2', lines: true },
] as const
type TextKey = typeof proofFields[number]['key']

/** The backend's field name for the pictures, spelt as it expects. */
export const picturesKey = 'imgea'
/** The keys of the fields that a task asks for. null if it asks for none. */
export type Option = readonly string[] | string | null

export interface Submission {
  id: Id
  order_no: string
  order_status: Code
  image: string
  title: string
  reward: Amount
  /** The extra reward, in money and in points. */
  rebate_price: Amount
  rebate_point: Amount
  reason?: string
  created_at: string
}

export interface SubmissionDetail extends Submission, Record<TextKey, string> {
  option: Option
  images: string | null
}

export const submissions = orderKind<Submission, never, SubmissionDetail>({
  id: 'id',
  states: { 0: { label: '待审核', open: true }, 1: { label: '审核通过' }, 2: { label: '审核驳回' } },
  list: {
    endpoint: 'getTa_sqTaskGetOrders', tabAs: 'status', tabs: { 待审核: 0, 审核通过: 1, 审核驳回: 2 },
    rows: ({ orders }: { orders: Submission[] }) => orders,
  },
  detail: { endpoint: 'getTa_sqTaskGetOrdersDetail' },
})

export const refusalOf = ({ order_status, reason }: Submission) => (Number(order_status) === 2 ? reason : '')
