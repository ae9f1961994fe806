import type { Books } from '../../books'
import { orderBook } from '../../kits/orderBook'
import { move, yuan } from '../../money'
import { blame, refuse, type Call, type MemberCall, type Service } from '../../server/call'
import { isRecord } from '../../server/params'
import { timeText } from '../../times'
import {
  contactRow, findPost, mapBooks, newest, pageWithTotal, personOf, profileOf, progressOf, type EnvelopeOrder,
} from './books'
import { addPost, postRow, storedFiles } from './posts'
import { categories, type Envelope, type MapPost, type Trace } from './seed'
import { shareCode } from './shareCode'

const book = orderBook<EnvelopeOrder>('redMapEnvelope', {
  name: '发布红包', prefix: 'HB', orders: books => mapBooks(books).envelopeOrders, unpaid: 0, paid: 1,
  onPaid: ({ post }, books) => void mapBooks(books).posts.push({ ...post, at: Date.now() }),
})

type Planted = MapPost & { envelope: Envelope }
const isPlanted = (post: MapPost): post is Planted => Boolean(post.envelope)
const planted = (books: Books) => newest(mapBooks(books).posts.filter(isPlanted))
const findEnvelope = (call: MemberCall): Planted => {
  const post = findPost(call)
  return isPlanted(post) ? post : refuse('该红包已失效')
}

/** Validates the province, city and district codes, each a prefix of the next, and returns the district's. */
export function regionOf({ params }: Call): string {
  const [province, city, area]: string[] = [params.text('province'), params.text('city'), params.text('area')]
  if (!/^\d{6}$/.test(area!) || area!.slice(0, 4) !== city || city.slice(0, 2) !== province) blame(`no district: ${province} ${city} ${area}`)
  return area!
}

const receivedBy = ({ envelope }: Planted, uid: number) => envelope.received.find(each => each.uid === uid)

/** A random amount that leaves at least a cent for each remaining envelope. */
function draw({ left, money }: Envelope): number {
  if (left === 1) return money
  const most = Math.min(money - (left - 1), Math.round((money / left) * 1.6))
  return Math.max(1, Math.round(most * (0.3 + Math.random() * 0.7)))
}

/** The publisher's restrictions on who may open the envelope: region and sex. */
function readCondition({ params }: MemberCall): Pick<Envelope, 'region' | 'sex'> {
  const { sex, range } = (isRecord(params.raw.receive_condition) ? params.raw.receive_condition : blame('no receive_condition')) as Record<string, unknown>
  const { option, info } = (isRecord(range) ? range : blame('no range of receivers')) as { option: string; info: Record<string, Record<string, string>> | '' }
  if (!['-1', '1', '2'].includes(String(sex))) blame(`no sex: ${String(sex)}`)
  if (!['all', 'city', 'area', 'distance'].includes(option)) blame(`no range: ${option}`)
  const chosen = info ? info[option] : undefined
  if (option !== 'all' && !chosen) blame(`nowhere in ${option}`)
  const region = option === 'city' || option === 'area' ? chosen![option]! : ''
  if (option === 'distance' ? !Number(chosen!.lng) : option !== 'all' && !region) blame(`nowhere in ${option}`)
  return { region, sex: Number(sex) }
}

const recordRow = (call: MemberCall, post: Planted, at = post.at) => ({ ...postRow(call, post), receive_at: timeText(at) })

const peopleOf = (call: MemberCall, who: 'received' | 'shares' | 'views') =>
  pageWithTotal(call, newest<Trace>(findEnvelope(call).envelope[who]), trace => contactRow(call.books, trace))

export const envelopes: Service = {
  guest: {
    postMa_MapRed(call) {
      const { books, params, user } = call
      const region = regionOf(call)
      const [lng, lat] = [Number(params.text('lng')), Number(params.text('lat'))]
      if (Number(params.text('distance')) !== 0.45) blame('another distance')
      const sex = user && profileOf(books, user.uid).sex
      const open = planted(books).filter(post => post.envelope.left > 0 && region.startsWith(post.envelope.region)
        && [-1, sex].includes(post.envelope.sex) && !(user && (post.uid === user.uid || receivedBy(post, user.uid))))
      // Envelopes are placed around the caller's position, the newest nearest.
      return { list: open.map(({ id }, at) => {
        const [turn, far] = [id * 2.4, 0.0009 * Math.sqrt(at + 1)]
        return { id, lng: +(lng + Math.cos(turn) * far * 1.15).toFixed(6), lat: +(lat + Math.sin(turn) * far).toFixed(6) }
      }) }
    },
    postMa_ConfigDetail({ books }) {
      const { envelope, share } = mapBooks(books).prices
      return { red_amount_unit: yuan(envelope), share_amount_unit: yuan(share) }
    },
  },

  member: {
    postMa_RedDetail(call) {
      const { id, uid, title } = findEnvelope(call)
      const { avatar, nickname } = personOf(call.books, uid)
      return { id, avatar, nickname, title }
    },

    postMa_RedReceive(call) {
      const { books, user } = call
      regionOf(call)
      const post = findEnvelope(call)
      const { envelope } = post
      if (receivedBy(post, user.uid)) refuse('您已领取过该红包')
      const progress = progressOf(books, user.uid)
      if (!progress.left) refuse('今天的红包领取次数已用完', null, 300)
      if (!envelope.left) refuse('手慢了，红包已被领完')
      const amount = draw(envelope)
      progress.left--
      envelope.left--
      envelope.money -= amount
      envelope.received.push({ uid: user.uid, at: Date.now(), amount })
      move(books, user, 'credit2', amount, { type: 2, name: '领取红包', remarks: personOf(books, post.uid).nickname })
    },

    postMa_RedDetails(call) {
      const { books, user } = call
      const post = findEnvelope(call)
      const { id, uid, envelope, url_link, url_title, address, phone, wechat, likes } = post
      const received = receivedBy(post, user.uid)
      return {
        ...postRow(call, post), mobile: personOf(books, uid).mobile, url_link, url_title, address, phone, wechat,
        receiveAmount: received ? yuan(received.amount) : '', share_amount: envelope.share_money ? '0.20' : '0.00',
        like: likes.map(trace => contactRow(books, trace)), code_url: shareCode(id, user.uid),
      }
    },

    postMa_ReceiveUserList: call => peopleOf(call, 'received'),
    getMa_ShareList: call => peopleOf(call, 'shares'),
    getMa_ViewList: call => peopleOf(call, 'views'),

    getMa_MyReceive(call) {
      const rows = planted(call.books).flatMap(post => {
        const received = receivedBy(post, call.user.uid)
        return received ? [{ post, at: received.at, uid: post.uid }] : []
      })
      return pageWithTotal(call, newest(rows), ({ post, at }) => recordRow(call, post, at))
    },

    getMa_MyShare(call) {
      const shared = planted(call.books).filter(({ envelope }) => envelope.shares.some(({ uid }) => uid === call.user.uid))
      return pageWithTotal(call, shared, post => {
        const { like_num: likeNum, collect_num: _, comment_num: commentNum, ...row } = recordRow(call, post)
        return { ...row, likeNum, viewNum: post.envelope.views.length, commentNum }
      })
    },

    getMa_MySend: call =>
      pageWithTotal(call, planted(call.books).filter(({ uid }) => uid === call.user.uid), post => recordRow(call, post)),

    getMa_HistoryList: call => pageWithTotal(
      call, newest(mapBooks(call.books).posts).filter(({ uid }) => uid === call.user.uid),
      ({ id, title, type, content }) => ({ id, title, type, content: content.join(',') })),

    postMa_EnvelopeReport(call) {
      const { envelope, at, uid } = findEnvelope(call)
      if (uid !== call.user.uid) refuse('只能查看自己发布的红包')
      return {
        num: envelope.num, receive_num: envelope.received.length, share_num: envelope.share_num, view_num: envelope.views.length,
        address: envelope.region,
        sex: ['', '男', '女'][envelope.sex] ?? '', time: timeText(at),
      }
    },

    postMa_EnvelopePlaceOrder(call) {
      const { books, params } = call
      const { envelope: price } = mapBooks(books).prices
      regionOf(call)
      const type = params.choice('type', [1, 2])
      const [num, money] = [params.integer('num', { min: 1 }), params.amount('red_amount')]
      const shares = params.choice('share_flag', [0, 1])
      const [share_num, share_money] = [params.integer('share_num', { or: 0, min: shares }), params.amount('share_amount')]
      if (money !== num * price) blame(`${num} envelopes for ${yuan(money)}`, '红包金额有误')
      if (!shares && share_money) blame('money for sharing, which is off')
      if (params.amount('total_amount') !== money + share_money) blame('a wrong total', '合计金额有误')
      const post = addPost(call, {
        category_id: params.choice('category_id', categories.map(({ id }) => id), { or: 0 }), title: params.text('title'), type,
        content: storedFiles(call, type), cover_url: params.text('cover_url', { or: '' }), wechat: params.text('wechat', { or: '' }),
        url_link: params.text('url_link', { or: '' }), url_title: params.text('url_title', { or: '' }), address: params.text('address', { or: '' }),
        phone: params.text('phone', { or: '' }),
        envelope: { num, left: num, money, share_num, share_money, ...readCondition(call), received: [], shares: [], views: [] },
      })
      const { order_no, pay_price } = book.add(call, { post, pay_price: money + share_money })
      return { order_no, pay_price: yuan(pay_price) }
    },

    postMa_EnvelopeHandlePay: call => book.pay(call, { money: 'pay_price' }),
  },
}
