import { filmAddress } from '../../film'
import { bannerPicture, faceOf, goodsPicture, iconPicture, sceneryPicture, type GoodsKind } from '../../pictures'
import type { User } from '../../seed/users'
import { day, hour, minute } from '../../times'

/** A user's public profile on the map. */
export interface Profile {
  uid: number
  signature: string
  bg_image: string
  sex?: 1 | 2
  age: string
  province: string
  city: string
  tags: number[]
  address: string
  card?: { resume: string; goal_type: 1 | 2; project_content: string; image: string }
}

/** A seeded person on the map who has no login. */
export type Neighbour = Pick<User, 'uid' | 'no' | 'nickname' | 'avatar' | 'mobile' | 'wechat'>

/** Who performed an action, and when. */
export interface Trace { uid: number; at: number }

export interface PostComment extends Trace {
  id: number
  text: string
  replies: (Trace & { text: string; to_uid: number })[]
}

export interface MapPost extends Trace {
  id: number
  category_id: number
  title: string
  /** 1 pictures, 2 a video. */
  type: 1 | 2
  content: string[]
  cover_url: string
  url_link: string
  url_title: string
  address: string
  phone: string
  wechat: string
  likes: Trace[]
  collects: Trace[]
  comments: PostComment[]
  envelope?: Envelope
}

/** Money in cents. `money` is the amount left in the unopened envelopes. */
export interface Envelope {
  num: number
  left: number
  money: number
  share_num: number
  share_money: number
  sex: number
  /** The code of the region where it can be opened; "" for anywhere. */
  region: string
  received: (Trace & { amount: number })[]
  shares: Trace[]
  views: Trace[]
}

const people: [nickname: string, signature: string, wechat: string][] = [
  ['老街面馆阿强', '一碗片儿川，开了十九年', 'aqiang_noodles'], ['木子花店', '每周三到新花，欢迎来闻', 'muzi_flower'], ['骑行的阿南', '周末环湖，缺人缺车都找我', 'anan_ride'],
  ['桂花巷裁缝铺', '改裤脚十分钟，改心情一下午', ''], ['豆包的主人', '一只柯基的全职司机', 'doubao_corgi'], ['晓风书房', '旧书换新友', 'xiaofeng_books'],
  ['装修队老李', '水电瓦木油，一个电话的事', 'laoli_home'], ['慢半拍咖啡', '今天的豆子来自普洱', 'manbanpai'], ['小区团长丽姐', '群里喊一声，傍晚就到家', 'lijie_group'],
  ['摄影师青柠', '', 'qingning_photo'], ['陶艺工作室·泥巴', '把泥巴变成饭碗', 'niba_studio'], ['跑腿小陆', '三公里内，二十分钟', ''], ['琴行周老师', '零基础也能弹一首歌', 'zhou_piano'], ['夜宵摊九哥', '晚上八点以后营业', 'jiuge_bbq'],
]
const firstNeighbour = 301

export const seedNeighbours = (): Neighbour[] => people.map(([nickname, , wechat], at) => ({
  uid: firstNeighbour + at, no: String(200_000 + firstNeighbour + at), nickname, avatar: faceOf(nickname),
  mobile: at % 5 === 3 ? '' : `139${String(57_120_000 + at * 7919)}`, wechat,
}))

export const categories = [
  { id: 1, name: '美食探店', icon: 'food' }, { id: 2, name: '生活服务', icon: 'cleaning' }, { id: 3, name: '二手闲置', icon: 'cart' },
  { id: 4, name: '招聘兼职', icon: 'task' }, { id: 5, name: '同城活动', icon: 'team' }, { id: 6, name: '萌宠日常', icon: 'pet' }, { id: 7, name: '学点什么', icon: 'school' },
].map(({ icon, ...category }) => ({ ...category, image: iconPicture(icon) }))

export const tags = ['创业者', '宝妈', '摄影', '美食', '骑行', '读书', '装修', '亲子', '数码', '花艺', '健身', '旅行'].map((name, at) => ({ id: at + 1, name }))

const cardTexts: [neighbour: number, resume: string, project: string, kind: GoodsKind][] = [
  [0, '我是做社区面馆的，能给附近公司订工作餐，三十份起送。', '工作餐合作：每天换菜，月底统一结算。', 'noodles'],
  [1, '我是花艺师，婚礼、开业、求婚的花都能做，也教插花。', '鲜花月卡：每周一束，随时可停。', 'plant'],
  [6, '我是做旧房翻新的，带自己的师傅，不转包。', '厨卫七天焕新，先看工地再签约。', 'lamp'],
  [7, '我是咖啡馆主理人，找同样喜欢手作的小店联名。', '周末市集招摊主，免摊位费。', 'coffee'],
  [9, '我是自由摄影师，拍人像和小店，底片全送。', '小店形象照：一小时，三十张精修。', 'camera'],
  [10, '我是陶艺老师，可以带团建和亲子课，八人开班。', '陶艺下午茶：做一只杯子，喝一壶茶。', 'mug'],
  [12, '我是教钢琴的，擅长教大人，三个月能弹完整的曲子。', '成人钢琴体验课，免费试听一次。', 'speaker'],
]

/** The envelopes on the map: publisher, category, text and pictures. */
const envelopeTexts: [who: number, category: number, title: string, pictures: (GoodsKind | string)[]][] = [
  [0, 1, '新添了一口卤锅，大肠和素鸡都不错。今天进店报“红包”，送一颗卤蛋。', ['noodles', 'hotpot']],
  [1, 2, '向日葵到货，五块钱一枝，包好了放门口，自己拿自己扫。', ['plant']],
  [2, 5, '周日早上六点半，湖滨集合骑到龙井村，慢速，有补给。', ['sportBottle', '西湖晨骑', 'cap']],
  [3, 2, '冬天的大衣该改改了，本周改衣第二件半价。', ['dress']],
  [5, 7, '旧书换新书活动：带三本来，挑两本走，绘本也行。', ['backpack', 'lamp']],
  [6, 2, '免费上门看漏水，能当场修好的不收钱，修不好的给你讲明白。', ['blocks']],
  [7, 1, '第二杯不要钱，只到下午三点。带上想聊天的人。', ['coffee', 'mug', 'cake']],
  [8, 2, '明天的草莓今晚截单，奶油草莓两斤装，傍晚送到楼下。', ['fruit']],
  [9, 4, '招一名周末助理，会打光更好，不会我教，日结。', ['camera', '拍摄现场']],
  [10, 7, '周六下午的陶艺课还差两位，做好的杯子烧好了寄给你。', ['mug', 'kettle']],
  [11, 2, '帮取快递、帮排队、帮遛狗，第一次免费跑一趟。', ['sneakers']],
  [12, 7, '晚上七点以后的琴房空着，十块钱一小时，随便弹。', ['speaker']],
  [13, 1, '新烤炉试火，前五十位点单的送两串掌中宝。', ['barbecue', 'nuts']],
  [0, 4, '招洗碗阿姨一名，包两餐，离家近的优先。', ['riceCooker']],
  [4, 6, '豆包今天生日，路过请摸摸它的头，门口有零食自取。', ['bear', 'cake']],
  [7, 5, '周五晚上有人来弹吉他，不收门票，早点来有沙发坐。', ['speaker', 'coffee']],
  [8, 3, '搬家出一台九成新空气炸锅，自提，送烘焙纸。', ['airFryer']],
  [2, 3, '出一顶骑行头盔，只戴过两次，头围 56 到 60。', ['cap']],
  [1, 7, '周二花艺体验，四十分钟做一束能带回家的花。', ['plant', 'perfume']],
  [6, 4, '长期招贴砖师傅，工资一周一结，活不断。', ['dumbbell']],
]

const circleTexts: [who: number, category: number, title: string, pictures: (GoodsKind | string)[]][] = [
  [4, 6, '今天的豆包学会了自己按电梯，但是按错了楼层。', ['bear', '小区花园']],
  [9, 5, '雨停了十分钟，刚好够拍一张倒影。', ['雨后运河', '断桥', '北山街']],
  [5, 7, '收到一本 1987 年的地图册，城西还是一片鱼塘。', ['旧地图']],
  [2, 5, '七十二公里，爆了一次胎，认识了三个朋友。', ['青山湖', '径山', 'sportBottle', 'sneakers']],
  [13, 1, '凌晨两点收摊，最后一位客人是刚下班的护士。多给了两串。', ['barbecue']],
  [10, 7, '开窑。碎了四只，活下来的都很好看。', ['mug', 'kettle', 'lamp', 'chair']],
  [8, 2, '今天分了一百二十份菜，嗓子哑了，心里高兴。', ['fruit', 'tea']],
  [12, 7, '六十三岁的学生今天弹完了第一首完整的曲子，教室里鼓了掌。', ['speaker']],
  [3, 2, '给一位老先生改了他父亲的中山装，袖口里还有当年的线头。', ['hoodie']],
  [11, 5, '跑了三十一单，其中一单是帮人送一封信。', ['backpack', '晚霞']],
  [7, 1, '新豆子偏酸，喜欢苦的朋友再等一周。', ['coffee']],
  [6, 3, '拆下来的老木窗，四扇，喜欢的拿走，自己扛。', ['chair', '老宅']],
]

const remarks = [
  '刚去过，老板人很好', '收藏了，周末带家人去', '离我家就两条街！', '请问今天还营业吗？', '已加微信，等通过', '拍得真好看', '价格实在，推荐', '下次活动记得叫我',
  '我也想参加，还有名额吗', '笑出声，太可爱了', '求地址，导航找不到', '支持本地小店', '昨天买的还没吃完，今天又想来了', '这个我会，可以联系我', '谢谢红包，运气不错', '图三是哪里？',
  '路过闻到香味了', '孩子很喜欢，谢谢老师', '等一个返场', '排队的人有点多，早点来', '已经转给朋友了', '这条街越来越有意思了', '能不能送到城西？', '好久没见你更新了',
]
const replies = ['欢迎再来～', '营业到晚上九点', '还有两个位置，私信我', '就在菜场东门对面', '已经通过啦', '谢谢支持！']

const isGoods = (what: string): what is GoodsKind => /^[a-zA-Z]+$/.test(what)
const pictureOf = (what: string, at: number) => (isGoods(what) ? goodsPicture(what, at % 3) : sceneryPicture(what))

/** A set of distinct people that varies with `seed`. */
const crowd = (seed: number, size: number, since: number): Trace[] =>
  Array.from({ length: Math.min(size, people.length) }, (_, at) => ({
    uid: firstNeighbour + (seed * 5 + at * 3) % people.length, at: since + (at + 1) * 17 * minute,
  }))

export function seedPosts(user: User): MapPost[] {
  const now = Date.now()
  let said = 0
  let commentId = 5000

  const post = (id: number, uid: number, [, category_id, title, shown]: (typeof circleTexts)[number], at: number): MapPost => ({
    id, uid, category_id, title, at, type: 1, content: shown.map(pictureOf), cover_url: '', url_link: '', url_title: '', address: '', phone: '', wechat: '',
    likes: crowd(id, id % 9, at), collects: crowd(id + 3, id % 5, at),
    comments: crowd(id + 1, said < remarks.length ? id % 4 : 0, at).map(trace => ({
      ...trace, id: ++commentId, text: remarks[said++ % remarks.length]!,
      replies: said % 4 ? [] : [{ uid, at: trace.at + 9 * minute, text: replies[said / 4 - 1]!, to_uid: trace.uid }],
    })),
  })
  const envelope = (num: number, received: Trace[], unit = 50): Envelope => {
    const opened = received.map((trace, at) => ({ ...trace, amount: unit - 12 + (at * 7) % 25 }))
    return {
      num, left: num - opened.length, money: num * unit - opened.reduce((sum, { amount }) => sum + amount, 0), share_num: 0, share_money: 0, sex: -1, region: '',
      received: opened, shares: [], views: [],
    }
  }

  const own: MapPost[] = [
    post(6302, user.uid, [0, 3, '整理衣柜，三件没怎么穿的卫衣送给需要的人，M 码。', ['hoodie', 'tshirt']], now - 2 * day),
    post(6303, user.uid, [0, 1, '第一次自己做月饼，丑是丑了点，馅儿没的说。', ['mooncakes', 'tea']], now - 6 * day),
    {
      ...post(6307, user.uid, [0, 5, '楼下的小花园认养活动开始了，一户一盆，工具我来准备。', ['plant', '小花园']], now - 4 * day), wechat: user.wechat, phone: user.mobile,
      envelope: {
        ...envelope(20, crowd(2, 12, now - 4 * day)), share_num: 50, share_money: 10_00,
        shares: crowd(4, 5, now - 3 * day), views: crowd(7, 13, now - 3 * day),
      },
    },
  ]
  const onMap = envelopeTexts.map((text, at) => {
    const made = post(6101 + at, firstNeighbour + text[0], text, now - (at + 1) * 3 * hour)
    const { mobile, wechat } = seedNeighbours()[text[0]]!
    return {
      ...made, phone: mobile, wechat, address: at % 3 ? '' : `桂花巷 ${12 + at * 3} 号`,
      ...at % 4 === 1 && { url_title: '查看菜单和价目', url_link: 'https://example.com/menu' },
      envelope: { ...envelope(100, crowd(at, 3 + at % 9, made.at)), ...at % 3 === 0 && { share_num: 100, share_money: 20_00 } },
    }
  })
  Object.assign(onMap[12]!, { type: 2, content: [filmAddress('grill')], cover_url: goodsPicture('barbecue', 1) })

  const circle = circleTexts.map((text, at) => post(6201 + at, firstNeighbour + text[0], text, now - (at * 5 + 2) * hour))
  Object.assign(circle[3]!, { type: 2, content: [filmAddress('ride')], cover_url: sceneryPicture('径山') })

  // The user has opened two envelopes already, and shared one of them.
  for (const at of [7, 15]) onMap[at]!.envelope.received.push({ uid: user.uid, at: now - at * hour, amount: 38 + at })
  onMap[15]!.envelope.shares.push({ uid: user.uid, at: now - 14 * hour })
  onMap[15]!.envelope.views = crowd(3, 6, now - 13 * hour)
  return [...onMap, ...circle, ...own].toSorted((a, b) => a.at - b.at)
}

export const seedProfiles = (user: User): Profile[] => [
  ...people.map(([, signature], at): Profile => {
    const card = cardTexts.find(([who]) => who === at)
    return {
      uid: firstNeighbour + at, signature, bg_image: sceneryPicture(`${at}号的窗外`), sex: at % 2 ? 2 : 1, age: String(26 + at * 2), province: '浙江省', city: '杭州市',
      tags: [1 + at % 12], address: '',
      ...card && { card: { resume: card[1], goal_type: at % 2 ? 2 : 1, project_content: card[2], image: goodsPicture(card[3]) } },
    }
  }),
  { uid: user.uid, signature: '慢慢来，比较快', bg_image: sceneryPicture('西湖'), age: '', province: '', city: '', tags: [4, 6], address: '' },
]

export const agreementTexts = {
  rule: `<h3>什么是领地</h3><p>每个区县是一块领地，同一时间只有一位领主。</p><h3>领主的权益</h3><p>领主的头像和昵称展示在该区县的地图上，并可以设置领地公告牌。</p>
<h3>领地的买卖</h3><p>领主可以随时出售领地；售出后，成交价退回原领主的余额。</p><p>挂卖期间仍可更换公告牌。</p>`,
  agreement: '<p>1. 领主应保证公告牌内容真实、合法，不得发布虚假广告。</p><p>2. 领地一经购买不支持退款，可通过出售转让。</p><p>3. 违反平台规则的，平台有权撤下公告牌。</p>',
}

export const seedBoard = () => bannerPicture({ title: '桂花巷美食节', subtitle: '本周六 10:00 开街', tone: 'gold', kind: 'barbecue', width: 690, height: 320 })
