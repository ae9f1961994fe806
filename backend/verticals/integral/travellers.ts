import { Done, refuse, type MemberCall, type Service } from '../../server/call'
import { pointsBooks } from './books'
import type { Traveller } from './travellerSeed'

const own = ({ books, user }: MemberCall) => pointsBooks(books).travellers.filter(each => each.user === user.no)

const find = (call: MemberCall, id: number) => own(call).find(each => each.id === id) ?? refuse('人员信息不存在')

const read = ({ params }: MemberCall): Omit<Traveller, 'id' | 'user'> => ({
  name: params.text('name', { max: 6 }),
  sex: params.choice('sex', ['男', '女'] as const),
  birth_day: params.text('birth_day', { pattern: /^\d{4}-\d{1,2}-\d{1,2}$/ }),
  country: params.text('country'),
  country_code: params.text('country_code', { pattern: /^\d{1,4}$/ }),
  mobile: params.text('mobile', { pattern: /^\d{5,11}$/ }),
  card_type: params.choice('card_type', [1, 2, 3] as const),
  card_no: params.text('card_no', { max: 30 }),
})

/** A user's saved travellers. */
export const travellers: Service = {
  member: {
    getTo_getList: call => own(call).map(({ user: _, ...traveller }) => traveller),

    postTo_add(call) {
      const { travellers: all } = pointsBooks(call.books)
      all.push({ id: Math.max(0, ...all.map(({ id }) => id)) + 1, user: call.user.no, ...read(call) })
      return new Done('添加成功')
    },

    postTo_update(call) {
      Object.assign(find(call, call.params.id('id')), read(call))
      return new Done('修改成功')
    },

    postTo_del(call) {
      const { travellers: all } = pointsBooks(call.books)
      all.splice(all.indexOf(find(call, call.params.id('id'))), 1)
      return new Done('删除成功')
    },
  },
}

/** The travellers of a trip order, with masked ID numbers. */
export const orderedTravellers = (call: MemberCall) => call.params.ids('user_list').map(id => {
  const { name, sex, card_no, mobile } = find(call, id)
  return { id, name, sex, mobile, card_no: `${card_no.slice(0, 4)}**********${card_no.slice(-4)}` }
})
