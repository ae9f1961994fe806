import { computed, reactive, ref } from 'vue'
import { get } from '@/api'
import { useAnswer } from '@/common/events'
import { hideLoad, showLoad, showToast } from '@/common/feedback'
import { useFigures, useHeadStart, useLoaded } from '@/common/loaded'
import { askForLogin, jumpTo, withQuery } from '@/common/navigation'
import { isLogin } from '@/common/session'
import { regionNames } from '@/common/userAddress'
import { isSet } from '@/common/utils'
import { passes } from '@/kits/forms/checks'
import { createOrder, type PlacedOrder } from '@/kits/payment/ordering'
import { serviceOf } from '@/kits/payment/settings'
import { choosePlace } from '@/kits/place/position'
import type { Place } from '@/phone/location'
import { onPageLoad, onPageShow, usePage } from '@/stack/page'
import { published } from '../unionMine/publishedTasks'
import { itemsOf } from './answers'
import { neededAnswers, readyToSend, totalPrice, withAnswers, type TaskFormItem, type TaskKind, type TaskOption } from './taskForm'

/** The fields of the publishing form, and their options. */
interface TaskQuestions {
  base_fee: Amount
  items: TaskFormItem[]
  weights: TaskOption[]
  kinds: TaskOption[]
}

interface FixedDetail {
  base_fee: Amount
  /** Without any, backends send null or "" as well. */
  types: { type: string; options: TaskOption[] | null }[] | '' | null
}

/**
 * The state of a task being published: its form, location, community and price. Kind 1 loads its fields from the operator; the other kinds
 * pass their `items`. Rendered by `<PublishPage>`.
 */
export function usePublishing(kind: TaskKind = 1, items: TaskFormItem[] = []) {
  const page = usePage()
  const id = page.query.text('id')

  const questions = kind === 1
    ? useLoaded(
        options => get<{ base_fee: Amount; task_cat_content: TaskFormItem[] }>('getTa_utTaskTypesDe', { id }, options),
        ({ base_fee, task_cat_content }): TaskQuestions =>
          reactive({ base_fee, items: itemsOf(task_cat_content.map(withAnswers)), weights: [], kinds: [] }),
      )
    : useLoaded(
        options => get<FixedDetail>('getTa_utTaskDefaultTypesDe', { id }, options),
        ({ base_fee, types }): TaskQuestions => {
          if (!types?.length) showToast('商家还未配置物品类型和重量参数')
          const optionsOf = (name: string) => (types || []).find(({ type }) => type === name)?.options ?? []
          return reactive({ base_fee, items, weights: optionsOf('select_kg'), kinds: optionsOf('select_type') })
        },
      )
  onPageLoad(questions.load)

  /** Whether every task must belong to a community. */
  const openProperty = useFigures(
    options => get<{ open: Code | boolean }>('getTa_utopenProperty', {}, options), ({ open }) => isSet(open), { once: true },
  )
  const headStart = useHeadStart(openProperty)

  const location = reactive({ addressName: '', lat: '' as Coordinate, lng: '' as Coordinate })
  const community = reactive({ plot_id: '' as Id, plot_name: '', plot_address: '' })
  const chooseCommunity = useAnswer('okCommunity', chosen => void Object.assign(community, chosen))

  let asked: TaskFormItem | undefined
  const chooseRecord = useAnswer('addressData', record => {
    const { name, mobile, address: detail_address } = record
    const [province, city, area] = regionNames(record)
    Object.assign(asked!.front_data, { province, city, area, detail_address, ...kind > 1 && { name, mobile } })
  })

  const total = computed(() => (questions.value ? totalPrice(questions.value.base_fee, questions.value.items, kind) : ''))

  const busy = ref(false)
  /** The last task that this form has ordered. */
  let placed: PlacedOrder | undefined
  let left = false
  // Unlock the form on return, so that another task can be published.
  onPageShow(() => {
    if (left) left = busy.value = false
  })

  async function postForm() {
    busy.value = true
    showLoad()
    const { addressName: address, lat, lng } = location
    const made = await createOrder(page, serviceOf(published.payment), {
      endpoint: 'postTa_utApplyOrder',
      fields: {
        task_content: readyToSend(questions.value!.items, kind), ...kind === 1 && { task_type_id: id }, lat, lng, address, type: kind,
        ...openProperty.value && { plot_id: community.plot_id },
      },
      order: ({ order_no }: { order_no: string }) => ({ order_no }),
      sum: total.value,
    }, placed)
    hideLoad()
    placed = made ?? placed
    left = Boolean(made)
    busy.value = left
    if (made && !page.closed) jumpTo(withQuery('/task/unionTask/confirmOrder', { orderNo: made.order.order_no! }))
  }

  return reactive({
    kind,
    questions: computed(() => ({ ...questions, value: headStart.waits ? undefined : questions.value })),
    openProperty: computed(() => openProperty.value),
    /** The community's place, if it isn't known in time that one is required. */
    communityBelow: computed(() => headStart.below),
    location,
    community,
    total,
    busy,

    async locate() {
      const place = await choosePlace()
      if (place) Object.assign(location, { addressName: place.name, lat: place.latitude, lng: place.longitude })
    },
    chooseCommunity: () => chooseCommunity('/property/estate/community?type=2'),
    chooseAddress(item: TaskFormItem) {
      if (!isLogin()) return askForLogin()
      asked = item
      chooseRecord('/express/address/index?type=3')
    },
    /** Picks a place for a field, without changing the task's own location. */
    async place(take: (place: Place) => void) {
      const place = await choosePlace()
      if (place) take(place)
    },

    checkForm() {
      if (busy.value || !questions.value) return
      // A task that lacks its community would be refused.
      if (openProperty.value === undefined && openProperty.failed !== 'refused') return void openProperty.demand()
      if (passes([
        [location.addressName, '请选择任务位置'], [!openProperty.value || community.plot_id, '请关联小区'],
        ...neededAnswers(questions.value.items, kind),
      ])) void (isLogin() ? postForm() : askForLogin())
    },
  })
}

export type Publishing = ReturnType<typeof usePublishing>
