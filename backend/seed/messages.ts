import { goodsPicture, iconPicture, tilePicture } from '../pictures'
import { hour } from '../times'
import { testUser } from './users'

export interface Message {
  id: number
  user: string
  /** An id from `messageTypes`. */
  type: number
  title: string
  content: string
  /** 3 shows a large picture above the text. */
  show_type: number
  show_cover: string
  /** `type` 2 is a tab page. */
  new_link: '' | { type: number; url: string }
  at: number
  read: boolean
}

/** Message types; 7 is the operator's notices. The first three are shown at the top. */
export const messageTypes = [
  { id: 7, title: '平台公告', icon: iconPicture('notice') },
  { id: 1, title: '交易物流', icon: iconPicture('toShip') },
  { id: 2, title: '优惠活动', icon: iconPicture('coupon') },
  { id: 3, title: '账户通知', icon: iconPicture('wallet') },
  { id: 4, title: '系统消息', icon: iconPicture('service') },
]

type Text = [type: number, title: string, content: string, link?: string, cover?: string, large?: boolean]

const texts: Text[] = [
  [1, '包裹已签收', '您购买的「真无线降噪耳机」已由本人签收，用得满意的话，来写个评价吧。', '/pages/order/list?status=3', goodsPicture('earbuds')],
  [2, '会员日 全场满 300 减 50', '今晚 8 点开抢，限量好券先到先得。', '/pages/index/index', tilePicture({ title: '会员日', subtitle: '全场满 300 减 50', width: 680, height: 300 }), true],
  [3, '提现到账', '您申请的 120.00 元提现已到账，请留意支付宝账户。', '/pages/fund/balance'],
  [1, '商品已发货', '您购买的商品已从杭州仓发出，预计明天送达。', '/pages/order/list?status=2', goodsPicture('tshirt', 1)],
  [4, '登录提醒', '您的账号刚在一台新设备上登录。如果不是您本人，请尽快修改密码。'],
  [2, '您有一张优惠券即将到期', '满 100 减 10 元券还有 2 天到期，别浪费了。'],
]

/** Read once, so that all instances get the same data. */
const started = Date.now()

/** Newest first; the latest six are unread. */
export const seedMessages = (): Message[] => Array.from({ length: 36 }, (_, index) => {
  const [type, title, content, url, show_cover = '', large] = texts[index % texts.length]!
  return {
    id: 36 - index,
    user: testUser.no,
    type,
    title,
    content,
    show_type: large ? 3 : 1,
    show_cover,
    new_link: url ? { type: url === '/pages/index/index' ? 2 : 1, url } : '',
    at: started - (index * 9 + 1) * hour,
    read: index >= texts.length,
  }
})
