import { computed, reactive, watch } from 'vue'
import { post } from '@/api'
import type { EnvelopeTargeting } from '@/common/events'
import { useFigures } from '@/common/loaded'
import { decimal } from '@/common/utils'
import type { PaymentSettings } from '@/kits/payment/paymentRoad'

/** No endpoint reads an envelope's order. */
export const envelopePayment = {
  endpoint: 'postMa_EnvelopeHandlePay',
  kind: 'redMapEnvelope',
  page: '/map/release/myRelease?tab=2',
} satisfies Partial<PaymentSettings>

/** The state of a draft post and its envelopes. The fields are named as in the order request. */
export function useEnvelope() {
  /** The price per envelope, and per person who shares the post. */
  const prices = useFigures(
    options => post<Record<'red_amount_unit' | 'share_amount_unit', string>>('postMa_ConfigDetail', undefined, options), undefined, { once: true })

  const form = reactive({
    title: '',
    type: 1,
    imageList: [] as string[],
    videoSrc: '',
    cover_url: '',
    wechat: '', url_link: '', url_title: '', phone: '', address: '',
    num: '',
    /** Whether sharing is rewarded. */
    checked: true,
    share_num: '',
    /** The share reward as typed by the user. Reset to the computed price when the number of sharers changes. */
    ownShare: undefined as string | undefined,
    details: undefined as EnvelopeTargeting | undefined,
  })
  watch(() => [form.share_num, form.checked], () => void (form.ownShare = undefined))
  watch(() => form.checked, () => void (form.checked && (form.share_num = '')))

  /** Undefined until the prices have loaded. */
  const costOf = (count: string, unit: string | undefined) => (!count ? 0 : unit === undefined ? undefined : decimal.multiply(unit, count))
  const red_amount = computed(() => costOf(form.num, prices.value?.red_amount_unit))
  const share_amount = computed(() => (form.checked ? form.ownShare ?? costOf(form.share_num, prices.value?.share_amount_unit) : 0))
  const total_amount = computed(() => {
    const total = decimal.add(red_amount.value ?? '', share_amount.value ?? '')
    return Number.isNaN(total) ? undefined : total
  })

  return {
    form, prices, red_amount, share_amount, total_amount,
    /** The fields of the order request except the category and `content`, the addresses of the uploaded files. */
    order(region: Record<'province' | 'city' | 'area', string>) {
      const { checked, details, imageList, videoSrc, ownShare, ...fields } = form
      return {
        ...fields, ...region,
        red_amount: red_amount.value, share_flag: checked ? 1 : 0, share_amount: share_amount.value, total_amount: total_amount.value,
        receive_condition: { sex: details?.sex ?? -1, age: '', range: { option: details?.range.optinon ?? 'all', info: details?.range.info ?? '' } },
      }
    },
  }
}
