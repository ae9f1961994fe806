import { filmAddress } from '../../film'
import { bannerPicture, detailPicture, iconPicture, type Banner, type GoodsKind } from '../../pictures'
import { day, seconds } from '../../times'

export interface SchoolItem {
  id: number
  cid: number
  /** 1 an article, 2 a video. */
  type: 1 | 2
  /** 1: only for members of `level_id`. */
  lock: 0 | 1 | 2
  level_id: number
  image: string
  title: string
  read: number
  release_time: number
  share: number
  /** The base number of likes; `fans` holds the users who liked it on top of that. */
  likes: number
  fans: Set<string>
  content: string
  url: string
}

const shelves: [name: string, kind: GoodsKind, tone: Banner['tone'], titles: string[], icon: string][] = [
  ['新手入门', 'phone', 'orange', [
    '三分钟认识平台：从注册到第一笔收益', '新人必看：怎样挑到好卖又省心的商品', '第一次分享，说什么朋友才愿意点开', '佣金从哪里来？一张图讲清楚',
    '收货、退款、换货：售后问题一次说完', '把朋友圈变成小店的五个习惯', '第一周的每日清单', '怎样给自己定一个做得到的目标', '新人常见的十二个问题',
    '积分怎么攒，怎么花', '看懂你的收益报表', '从零到一百位粉丝',
  ], 'gift'],
  ['选品技巧', 'earbuds', 'blue', [
    '应季选品：春天该推什么', '看懂销量和评价，避开三种坑', '高复购商品有哪些共同点', '一千位妈妈的选择：母婴好物清单', '价格带怎么定，客单价怎么涨',
  ], 'mall'],
  ['社群运营', 'coffee', 'green', [
    '一个群从冷到热的七天', '群公告这样写，没有人会退群', '用一场砍价活动唤醒老客户', '让客户主动晒单的小办法', '处理差评的三句话',
  ], 'coupon'],
  ['直播带货', 'camera', 'purple', ['手机直播：灯光与角度', '开场三十秒留住人', '直播间的节奏感', '一个人也能播好'], 'movie'],
]

export const categories = shelves.map(([name, , tone, , icon], index) => ({ id: 11 + index, name, image: iconPicture(icon, tone) }))

const text = (title: string, kind: GoodsKind) => `<h3>${title}</h3>
  <p>做好一件小事，比同时开始十件大事更重要。下面的方法来自平台上一百多位店主的真实经验，每一条都可以今天就开始。</p>
  <p><img src="${detailPicture(kind)}" width="750" height="900"></p><h3>一、先看清自己</h3><p>把最近一个月的订单翻一遍：谁买过两次以上？他们买了什么？答案往往就在那里。</p>
  <h3>二、再做减法</h3><p>只留下你自己也会回购的三件商品，认真写下推荐的理由，不夸张，不复制。</p>
  <p><strong>小提示：</strong>真诚地回答每一个问题，比任何话术都有用。</p>`

export function seedSchool(): SchoolItem[] {
  const now = seconds(Date.now())
  return shelves.flatMap(([name, kind, tone, titles], shelf) => titles.map((title, n): SchoolItem => {
    const id = (shelf + 1) * 100 + n
    const type = n % 4 === 1 ? 2 : 1
    return {
      id, cid: 11 + shelf, type, lock: n % 5 === 3 ? 1 : 0, level_id: n % 5 === 3 ? 3 : 0, title,
      image: bannerPicture({ title: title.split(/[：，？]/)[0]!.slice(0, 9), subtitle: name, tone, kind, width: 640, height: 360 }),
      read: 26_800 - id * 37, release_time: now - (n * 5 + shelf) * day / 1000, share: 420 - n * 31, likes: 1860 - n * 140, fans: new Set(),
      content: text(title, kind), url: type === 2 ? filmAddress(`school-${id}`) : '',
    }
  }))
}

export const levels = [
  { id: 2, name: '银牌会员', content: '累计消费满 500 元即可升级，解锁全部选品课程。' },
  { id: 3, name: '金牌会员', content: '累计消费满 2000 元，或邀请 10 位好友下单，即可解锁进阶课程。' },
]
