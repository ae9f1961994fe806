import { codePicture } from '../../pictures'
import { refuse, type MemberCall, type Service } from '../../server/call'
import { timeText } from '../../times'
import { creationBooks } from './books'
import { groupLogo, type Binding } from './seed'

const bindingsOf = ({ books, user }: MemberCall) => creationBooks(books).bindings.filter(each => each.user === user.no).toReversed()

const bindingRow = ({ user, bound_at, ...binding }: Binding) => ({
  ...binding, binding_time: timeText(bound_at), logo: groupLogo(), title: '达人专属客服群',
  qr_image: codePicture('https://group.example.com/creators'),
})

/** Binding a creator platform's accounts to the user's account. */
export const accounts: Service = {
  member: {
    postCa_lastInfo: call => bindingsOf(call).map(bindingRow)[0] ?? null,
    postCa_list: call => bindingsOf(call).map(bindingRow),

    postCr_save(call) {
      const { books, params, user } = call
      const delivery_person_id = params.text('delivery_person_id', { max: 60 })
      const own = creationBooks(books)
      const id = params.id('id', { or: undefined })
      const others = own.bindings.filter(each => each.id !== id)
      if (others.some(each => each.delivery_person_id === delivery_person_id && each.binding_status !== 3)) refuse('该达人账号已提交绑定')
      const known = id && (bindingsOf(call).find(each => each.id === id && each.binding_status === 3) ?? refuse('绑定记录不存在'))
      if (known) Object.assign(known, { delivery_person_id, binding_status: 0, remark: '' })
      else own.bindings.push({ id: own.bindings.length + 1, user: user.no, delivery_person_id, binding_status: 0, remark: '' })
      return {}
    },
  },
}
