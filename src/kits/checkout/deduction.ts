import { shallowReactive } from 'vue'
import { joined } from '@/api'
import { showToast } from '@/common/feedback'
import { isLogin } from '@/common/session'
import { pointsName } from '@/common/settings'
import { onPageShow } from '@/stack/page'

/** So many points take so much money off. */
interface Offer { points: Amount; price: Amount }

/**
 * Lets points pay a part of what is bought; `<DeductionRow :deduction>` draws the switch. It counts only while there is such an
 * offer and the user has the points for it, whatever was switched on for another price before.
 *
 * `shortage` tells who has too few: a toast, with its `words`, or the notice `kPoints` in its mode 1 or 2. Without it the backend
 * only offers what the user can pay.
 */
export function useDeduction(offer: () => Offer | false | undefined, shortage?: 'toast' | 1 | 2, words?: string) {
  const deduction = shallowReactive({
    /** As the user has left the switch. */
    wanted: false,
    /** The user's points, once they are known. */
    balance: undefined as Amount | undefined,
    get offer(): Offer | undefined {
      const offered = offer()
      return offered && Number(offered.points) > 0 && Number(offered.price) > 0 ? offered : undefined
    },
    /** The switch shows as on. */
    get lit(): boolean {
      return deduction.wanted && !lacksPoints()
    },
    get on(): boolean {
      return deduction.lit && Boolean(deduction.offer)
    },
    /** What it takes off the price, and what it costs in points: 0 while it is off. */
    get price(): Amount {
      return deduction.on ? deduction.offer!.price : 0
    },
    get points(): Amount {
      return deduction.on ? deduction.offer!.points : 0
    },
    toggle,
  })

  const lacksPoints = () => Number(deduction.offer?.points) > Number(deduction.balance)

  if (shortage) onPageShow(() => {
    if (!isLogin()) return
    void joined<{ credit1: Amount }>('get', 'postUs_UserCreditTwo', {}, { warning: false }).then(({ code, data }) => {
      if (code === 200) deduction.balance = data.credit1
    })
  })

  /** Answers the mode of the notice that has to show instead, if one has to. */
  function toggle(): 1 | 2 | undefined {
    if (deduction.lit) deduction.wanted = false
    else if (!isLogin()) showToast('你还未登录')
    else if (!lacksPoints()) deduction.wanted = true
    else if (shortage === 'toast') showToast(words ?? `${pointsName()}余额不足`)
    else return shortage
  }

  return deduction
}

export type Deduction = ReturnType<typeof useDeduction>
