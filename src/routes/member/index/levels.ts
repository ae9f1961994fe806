import { reactive, watch } from 'vue'
import { post } from '@/api'
import { showToast } from '@/common/feedback'
import { useLoaded } from '@/common/loaded'
import { usePaymentRoad } from '@/kits/payment/paymentRoad'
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
  /** The package tapped last, and its position. */
  let chosen: { offer: LevelPackage; index: number }

  /** Packages are bought by their position, which may have changed since the tap. -1 if the package is no longer sold. */
  function positionOf(level_id: unknown): number {
    const level = user.value?.list.find(({ id }) => id === level_id)
    const texts = level ? packagesOf(level).map(textOf) : []
    const wanted = textOf(chosen.offer)
    return texts[chosen.index] === wanted ? chosen.index : texts.indexOf(wanted)
  }

  const road = usePaymentRoad({
    endpoint: 'postMe_Pay',
    kind: 'vip',
    request: ({ level_id }, pay_type) => ({ pay_type, id: positionOf(level_id), level_id, code: '', source: '' }),
    numberOf: ({ order_no }: { order_no: string }) => order_no,
    page: '/member/index/record',
    yuepay: false,
    closesSilently: ['sheet'],
    result: result => void (result === 1 && user.load()),
  })

  watch(() => [user.value, road.choosePayType], () => {
    if (!road.choosePayType || positionOf(road.payOrderParParam.level_id) >= 0) return
    void road.close('sheet')
    showToast('套餐已变更，请重新选择')
  })

  function buy(level: Level, index: number) {
    const offer = packagesOf(level)[index]!
    chosen = { offer, index }
    level.index = index
    road.payOrder({ level_id: level.id, pay_price: offer.price })
  }

  return { user, road, buy }
}

const textOf = ({ title, price, time }: LevelPackage) => [title, price, time].join()

export type Levels<Level extends MemberLevel> = ReturnType<typeof useLevels<Level>>
