import { shallowReactive } from 'vue'
import { joined } from '@/api'
import { showToast } from '@/common/feedback'
import { isLogin } from '@/common/session'
import { pointsName } from '@/common/settings'
import { onPageShow } from '@/stack/page'

/** `points` reduce the amount due by `price`. */
interface Offer { points: Amount; price: Amount }

/**
 * Lets the user pay partly with points; `<DeductionRow :deduction>` renders the switch. It applies only while there is an offer and the
 * user has enough points, even if it was switched on for an earlier price.
 *
 * `shortage` sets how a lack of points is reported: a toast with `words`, or the `kPoints` dialog in mode 1 or 2. Omit it if the backend
 * only offers what the user can afford.
 *
 * A form that stays open after its payments passes `isHeld`: whether its last order may still be unpaid, and so have the points.
 */
export function useDeduction(
  offer: () => Offer | false | undefined, shortage?: 'toast' | 1 | 2,
  { words, isHeld = async () => true }: { words?: string; isHeld?: () => Promise<boolean> } = {},
) {
  const deduction = shallowReactive({
    /** The switch position that the user chose. */
    wanted: false,
    /** The user's points; undefined until loaded. */
    balance: undefined as Amount | undefined,
    get offer(): Offer | undefined {
      const offered = offer()
      return offered && Number(offered.points) > 0 && Number(offered.price) > 0 ? offered : undefined
    },
    /** Whether the switch is shown as on. */
    get lit(): boolean {
      return deduction.wanted && !lacksPoints()
    },
    get on(): boolean {
      return deduction.lit && Boolean(deduction.offer)
    },
    /** The discount and its cost in points; both are 0 while the deduction is off. */
    get price(): Amount {
      return deduction.on ? deduction.offer!.price : 0
    },
    get points(): Amount {
      return deduction.on ? deduction.offer!.points : 0
    },
    /** The points that an order with this deduction takes: "200积分"; "" while it is off. */
    get held(): string {
      return deduction.on ? `${deduction.points}${pointsName()}` : ''
    },
    toggle,
  })

  const lacksPoints = () => Number(deduction.offer?.points) > Number(deduction.balance)

  if (shortage) onPageShow(async () => {
    // An unpaid order may have taken the points, and is paid at the price it was placed for: the deduction stays on.
    if (!isLogin() || deduction.on && await isHeld()) return
    const { code, data } = await joined<{ credit1: Amount }>('get', 'postUs_UserCreditTwo', {}, { warning: false })
    if (code === 200) deduction.balance = data.credit1
  })

  /** If the user lacks points and the `kPoints` dialog must be shown, returns its mode. */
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
