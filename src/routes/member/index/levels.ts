import { reactive, watch } from 'vue'
import { post } from '@/api'
import { showToast } from '@/common/feedback'
import { useLoaded } from '@/common/loaded'
import { usePaymentRoad } from '@/kits/payment/paymentRoad'
import { onPageShow } from '@/stack/page'
import type { GiftBagGoods } from '../gifts'

export interface LevelPackage {
  title: string
  price: Amount
  /** Duration in months; 0 is permanent. Missing in the old scheme. */
  time?: Timestamp
}

/** A level that the user can reach. */
export interface MemberLevel {
  id: Id
  icon: string
  next_name: string
  sub_title: string
  level_color?: string
  level_bg?: string
  next_interests?: { logo: string; title: string; subtitle: string }[]
  /** Index of the package chosen last. */
  index: number
}

/** The operator uses one of two upgrade schemes. In the old one, an upgrade path that a level doesn't offer is empty. */
export interface OldLevel extends MemberLevel {
  tiaojian?: {
    /** 1: all conditions are required, otherwise any one. */
    condition_type?: Code
    data?: { text: string; percent: Amount; current_num: Amount; max_num: Amount; link?: { link_id?: string } }[]
  }
  fufei?: LevelPackage[]
  libao?: { title?: string; second_title?: string; lists?: GiftBagGoods[] }
}

/**
 * In the new scheme, `status` says whether a path is offered. `condition_type` is inverted here: 1 means any one condition, otherwise all.
 */
export interface NewLevel extends MemberLevel {
  condition_type: Code
  tiaojian?: { status: Code; condition_type: Code; list?: Record<string, LevelCondition> }
  fufei?: { status: Code; list?: LevelPackage[] }
  libao?: { status: Code; list?: GiftBagGoods[] }
}

/** The other fields depend on the kind of condition. */
export interface LevelCondition extends Record<string, Amount | undefined> {
  /** 1: enabled. */
  status: Code
  /** Progress; 1 is complete. */
  rate: Amount
}

export interface LevelRecord<Level> {
  avatar: string
  nickname: string
  name: string
  sub_title: string
  time?: string
  list: Level[]
}

/** The user's level, the reachable levels, and the purchase flow. Rendered by `<LevelPage :levels>`. */
export function useLevels<Level extends MemberLevel>(
  endpoint: 'postMe_list' | 'postMe_listNew', packagesOf: (level: Level) => readonly LevelPackage[],
) {
  const user = useLoaded(
    options => post<LevelRecord<Level>>(endpoint, undefined, options),
    record => reactive({ ...record, list: record.list.map(level => ({ ...level, index: 0 })) }) as LevelRecord<Level>,
  )
  let chosen: LevelPackage | undefined
  let handedOver = false

  const road = usePaymentRoad({
    endpoint: 'postMe_Pay',
    kind: 'vip',
    request: ({ id, level_id }, pay_type) => ({ pay_type, id, level_id, code: '', source: '' }),
    numberOf: ({ order_no }: { order_no: string }) => order_no,
    page: '/member/index/record',
    yuepay: false,
    closesSilently: ['sheet'],
    onHandedOver: () => void (handedOver = true),
    result: result => void (result === 1 && user.load()),
  })

  // A payment made in another app isn't reported back, so reload.
  onPageShow(() => {
    if (handedOver) void user.load()
    handedOver = false
  })

  // Packages are bought by index, which may have changed with the reload.
  watch(() => user.value, now => {
    const { level_id } = road.payOrderParParam
    if (!road.choosePayType) return
    const level = now!.list.find(each => each.id === level_id)
    const id = level ? packagesOf(level).findIndex(each => textOf(each) === textOf(chosen!)) : -1
    if (id >= 0) return void (road.payOrderParParam = { ...road.payOrderParParam, id })
    void road.close('sheet')
    showToast('套餐已变更，请重新选择')
  })

  function buy(level: Level, index: number) {
    chosen = packagesOf(level)[index]!
    level.index = index
    road.payOrder({ level_id: level.id, id: index, pay_price: chosen.price })
  }

  return { user, road, buy }
}

const textOf = ({ title, price, time }: LevelPackage) => [title, price, time].join()

export type Levels<Level extends MemberLevel> = ReturnType<typeof useLevels<Level>>
