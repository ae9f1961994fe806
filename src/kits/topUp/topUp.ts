import { computed, reactive, shallowRef } from 'vue'
import { askForLogin, jumpLoginTo } from '@/common/navigation'
import { isLogin } from '@/common/session'
import { decimal } from '@/common/utils'
import { useDeduction } from '@/kits/checkout/deduction'
import { useBusy } from '@/kits/forms/busy'
import { passes } from '@/kits/forms/checks'
import { hasSeenSuccess, readState } from '@/kits/payment/notes'
import { usePaymentRoad, type NewOrder, type PaymentSettings } from '@/kits/payment/paymentRoad'
import { serviceOf } from '@/kits/payment/settings'
import { storage } from '@/phone/storage'
import type { StorageKey } from '@/phone/storageKeys'
import { onPageLoad } from '@/stack/page'

interface Settings<Amounts> {
  payment: Omit<PaymentSettings, 'result'>
  /** The route of the order list, which opens after every payment, whatever its result. */
  orders: string
  price: (chosen: Amounts) => Amount
  /** The points deduction for an amount: `points` reduce the price by `price`. */
  offer: (chosen: Amounts) => { points: Amount; price: Amount } | false
  /** How a lack of points is reported: see `useDeduction`. */
  shortage: 'toast' | 1
  /** The storage key under which the account is remembered. Pages that top up the same accounts share it. */
  keptAs?: StorageKey
}

/**
 * Tops up an account by one of several amounts: the selection, its price, and the order and payment. `<TopUpPage>` renders the common
 * parts.
 *
 *     const topUp = useTopUp<Product>({ payment: recharges.payment, orders: '/recharge/order/index', … })
 *     function buy() {
 *       if (topUp.isReady([[isMobile(topUp.account), '手机号格式错误'], [topUp.chosen, '请选择充值金额']])) topUp.order({ … })
 *     }
 */
export function useTopUp<Amounts extends object>({ payment, orders, price, offer, shortage, keptAs }: Settings<Amounts>) {
  const chosen = shallowRef<Amounts>()
  const account = shallowRef('')

  const deduction = useDeduction(() => chosen.value && offer(chosen.value), shortage, {
    async isHeld() {
      const state = road.placed ? await readState(serviceOf(payment), road.placed.order) : 'paid'
      return state !== 'paid' && state !== 'closed'
    },
  })
  const total = computed((): Amount => {
    const full = chosen.value ? price(chosen.value) : 0
    return deduction.on ? decimal.subtract(full, deduction.price) : full
  })

  const { busy: asking, during } = useBusy()
  const road = usePaymentRoad({
    ...payment,
    result() {
      road.openList()
      return { after: 1000, to: orders, stays: true }
    },
  })

  function openOrders() {
    road.openList()
    jumpLoginTo(orders)
  }

  // Not at each show: a user who has cleared the field may be fetching another number.
  if (keptAs) onPageLoad(() => void (account.value ||= storage.get<string>(keptAs) ?? ''))

  return reactive({
    chosen,
    account,
    deduction,
    /** The amount due. */
    total,
    road,
    openOrders,
    /** The inputs can't change: the order is being placed, or a question about it is open. */
    get locked(): boolean {
      return asking.value || road.locked
    },

    /** Whether the user is logged in and all checks pass; otherwise tells them what is missing. */
    isReady(checks: Parameters<typeof passes>[0]): boolean {
      if (!isLogin()) return askForLogin() ?? false
      if (!passes(checks)) return false
      if (keptAs) storage.set(keptAs, account.value)
      return true
    },

    /** `agrees` asks the user something first. Answers that arrive under its question don't change the order any more. */
    order(order: NewOrder, agrees?: () => Promise<unknown>) {
      const { points, held } = deduction
      const complete = { ...order, sum: total.value, holds: [held], payment: { deducted: () => points } }
      void during(async () => {
        if (agrees && !await agrees()) return
        // Paid in the list of orders: this is another one.
        if (road.placed && hasSeenSuccess(serviceOf(payment), road.placed.order)) road.placed = undefined
        road.placeOrder(complete)
      })
    },
  })
}

export type TopUp = Pick<ReturnType<typeof useTopUp>, 'deduction' | 'total' | 'road' | 'openOrders' | 'locked'>
