import type { ChartLook } from '@/kits/charts/chart'
import { pictures } from '@/common/images'

/** Styles for charts with two series and with one: the series colours in order, and the chart's other options. */
export const Opts = { colors: ['#F74131', '#ea7ccc'], look: { dash: 1 } satisfies ChartLook }
export const OptsTwo = { colors: ['#FD5F01'], look: { dash: 1 } satisfies ChartLook }

/** The sources of vouchers. The first entry means all. */
export const typeList = [
  { value: '', label: '全部类型' }, { value: '1', label: '自购' }, { value: '2', label: '商家' }, { value: '3', label: '分享消费者' },
  { value: '4', label: '分享商家' }, { value: '5', label: '合伙人' }, { value: '6', label: '合伙人内分享' }, { value: '7', label: '省代理' },
  { value: '8', label: '分享省' }, { value: '9', label: '市代理' }, { value: '10', label: '分享市' }, { value: '11', label: '区代理' },
  { value: '12', label: '分享区' }, { value: '15', label: '后台充值' },
]

export const groupZoneImages = pictures('20260101', 'zone', ['tg_banner', 'tg_banner_one', 'tg_banner_two', 'swyj_bg', 'xpg_banner'])
