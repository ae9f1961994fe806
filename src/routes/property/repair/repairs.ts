import type { HomeNumber } from '../plots'

/** A resident's repair request. */
export interface RepairTicket extends HomeNumber {
  id: Id
  work_no: string
  status_name: string
  repairs_mobile: string
  type: Code
  content: string
  image: string[] | null
  plot_name: string
  created_at: string
  maintain_name: string
  maintain_mobile: string
  maintain_time: string
}

export const types = [{ text: '房屋报修', value: '2' }, { text: '公共报修', value: '1' }]
export const typeName = ({ type }: RepairTicket) => (Number(type) === 1 ? '公共报修' : '房屋报修')
