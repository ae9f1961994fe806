import type { Books } from '../books'
import { messageTypes, type Message } from '../seed/messages'
import { Done, refuse, type MemberCall, type Service } from '../server/call'

/** Sends a user a message about an order. */
export function notify({ messages: all }: Books, user: string, title: string, content: string): void {
  const id = Math.max(0, ...all.map(each => each.id)) + 1
  all.unshift({ id, user, type: 1, title, content, show_type: 1, show_cover: '', new_link: '', at: Date.now(), read: false })
}

const two = (number: number) => String(number).padStart(2, '0')

function labels(time: number) {
  const date = new Date(time)
  return {
    date_label: `${two(date.getMonth() + 1)}-${two(date.getDate())}`,
    time_label: `${two(date.getHours())}:${two(date.getMinutes())}`,
  }
}

function typeRow({ books, user }: MemberCall, type: typeof messageTypes[number]) {
  const [notice] = books.notices
  if (type.id === 7) {
    return { ...type, message: notice ? { num: 0, ...labels(notice.created_at * 1000), content: notice.title } : {} }
  }
  const own = books.messages.filter(each => each.user === user.no && each.type === type.id)
  const latest = own[0] ? { ...labels(own[0].at), content: own[0].content } : { date_label: '', time_label: '', content: '暂无消息' }
  return { ...type, message: { num: own.filter(each => !each.read).length, ...latest } }
}

/** With `msg_id`, deletes that message. Otherwise lists the messages of one type (-1 for all) and marks them as read. */
function messages({ books, params, user }: MemberCall) {
  if (params.has('msg_id')) {
    const id = params.id('msg_id')
    const gone = books.messages.findIndex(each => each.id === id && each.user === user.no)
    if (gone < 0) refuse('消息不存在')
    books.messages.splice(gone, 1)
    return new Done('删除成功')
  }
  const type = params.integer('type', { min: -1 })
  const own = books.messages.filter(each => each.user === user.no && (type < 0 || each.type === type))
  const page = params.pageOf(own, 10, 'page_size')
  for (const each of page) each.read = true
  return { messages: page.map(messageRow) }
}

function messageRow({ at, read, user, ...message }: Message) {
  const { date_label, time_label } = labels(at)
  return { ...message, time_label: `${date_label} ${time_label}` }
}

export const message: Service = {
  member: {
    getUs_typeList(call) {
      const rows = messageTypes.map(type => typeRow(call, type))
      return { tops: rows.slice(0, 3), list: rows.slice(3) }
    },

    getUs_messageList: messages,
  },
}
