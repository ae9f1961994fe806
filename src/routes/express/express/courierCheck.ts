import { ref, shallowRef } from 'vue'
import { get } from '@/api'
import { ask } from '@/common/feedback'
import { goBack, jumpTo } from '@/common/navigation'
import { isLogin } from '@/common/session'
import type { ExpressCampaign } from '@/kits/parcels/kExpress.vue'
import { whenUnoccupied } from '@/stack/occupied'
import { onPageLoad, usePage } from '@/stack/page'

interface CourierCheck {
  notice?: string
  /** Number of parcels with an unpaid surcharge. */
  count: number | string
  express?: ExpressCampaign & { status: number | string }
}

/** Runs the courier service's check before sending, which returns its notice and its campaign. */
export function useCourierCheck() {
  const page = usePage()
  const noticelist = ref(['【寄件续知】下单后请主动联系快递员，约定取件时间'])
  const epTanInfo = shallowRef<ExpressCampaign>()

  onPageLoad(async () => {
    if (!isLogin()) return
    const { code, data } = await get<CourierCheck>('postEx_checkOrder')
    if (code !== 200) return
    if (data.notice) noticelist.value = [data.notice]
    if (Number(data.count)) await askForSurcharge(data.count)
    else if (Number(data.express?.status) === 1) {
      await whenUnoccupied()
      epTanInfo.value = data.express
    }
  })

  /** A user who owes a surcharge can't send another parcel until it is paid. */
  async function askForSurcharge(count: number | string) {
    const pays = await ask(`您有${count}单快递超重需要补差，请尽快补差，以免影响快递进度！`, {
      page, title: '超重补差提示', cancelText: '暂时不用', confirmText: '去补差',
    })
    if (pays) jumpTo('/express/overweight/index', 4)
    else if (!page.closed) goBack()
  }

  return { noticelist, epTanInfo }
}
