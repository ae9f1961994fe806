import { shallowRef, useTemplateRef } from 'vue'
import { post } from '@/api'
import { showToast } from '@/common/feedback'

/** The commission for one card application at one member level. */
export interface CardCommission {
  level_name: string
  self_rate: string
  up_rate_1: string
  up_rate_2: string
  team_rate: string
  team_rate_eq: string
}

/** Loads a credit card's commissions for the page's `<TaskCreditCardListShow ref="panel">`. */
export function useCardCommission() {
  const panel = useTemplateRef<{ open: () => void }>('panel')
  const table = shallowRef<{ commission: CardCommission[]; user_level: string }>()

  async function showCommission(product_id: number | string) {
    const { code, data } = await post<typeof table.value>('postTa_CardProductCommission', { product_id })
    if (code !== 200) return
    if (!data?.commission?.length) return showToast('暂未配置分佣')
    table.value = data
    panel.value?.open()
  }
  return { table, showCommission }
}
