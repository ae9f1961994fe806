/*
 * Builds the bounty tasks and a history of submissions for them. Three tables keyed by category
 * supply the proof fields, the instructions and the task rows; `seedBounties` combines them and
 * repeats each row with different title endings. `seedSubmissions` then needs that finished list,
 * because every submission refers to one of its tasks.
 */
import { parseCents } from '../../money'
import { bannerPicture, iconPicture } from '../../pictures'
import { testUser } from '../../seed/users'
import { hour } from '../../times'

/** The proof fields that a task can require. "imgea" is the platform's spelling for the pictures. */
export type ProofKey = 'mobile' | 'name' | 'text1' | 'text2' | 'imgea'

/**
 * `commission` is in cents. `option` lists the proof fields that a submission must fill in, and
 * `txt` holds HTML.
 */
export interface BountyTask {
  id: number
  category: string
  title: string
  image: string
  commission: number
  tui_type: string
  is_rec: 0 | 1
  option: ProofKey[]
  content: { img_list: string[]; txt: string }[]
}

/**
 * Must have the same categories as `steps` and `bounties`, because the lookups in `seedBounties`
 * assume a match.
 */
const proofs: Record<string, ProofKey[]> = {
  应用拉新: ['mobile', 'name', 'imgea'], 门店推广: ['mobile', 'name', 'text1', 'text2', 'imgea'], 问卷体验: ['mobile', 'text1'], 金融开户: ['mobile', 'name', 'imgea'],
}

const steps: Record<string, [title: string, text: string][]> = {
  应用拉新: [
    ['扫码下载应用', '<p>请新用户用自己的手机扫码下载，<b>不要</b>用同一台手机重复注册。</p>'],
    ['完成注册', '<p>用本人手机号注册，并按任务名称完成首次使用。</p>'], ['截图提交', '<p>截取「我的」页面，手机号中间四位可以打码。</p>'],
  ],
  门店推广: [['联系店主', '<p>说明来意，征得店主同意后再开始。</p>'], ['现场拍照', '<p>门头、收银台和物料各拍一张，照片里要看得清店名。</p>'], ['填写门店信息', '<p>备注1 填写店名，备注2 填写详细地址。</p>']],
  问卷体验: [['认真作答', '<p>全部题目答完大约需要五分钟，答题时间过短视为无效。</p>'], ['填写完成码', '<p>最后一页会显示六位完成码，填在备注1 里。</p>']],
  金融开户: [['准备证件', '<p>请本人准备身份证，全程<b>不收取任何费用</b>。</p>'], ['线上开户', '<p>按页面提示完成人脸识别，审核约需十分钟。</p>'], ['截图提交', '<p>截取开户成功页面，卡号只保留后四位。</p>']],
}

/** Tasks by category: "task|picture|yuan". */
const bounties: Record<string, string[]> = {
  应用拉新: ['邀请新用户下载记账应用|wallet|6.00', '短视频应用新人注册|live|4.50', '地图应用首次导航|location|3.20', '买菜应用首单下单|fresh|12.00', '读书应用连续阅读三天|school|5.80', '外卖应用新人首单|food|9.90'],
  门店推广: ['餐饮门店收款码铺设|scan|35.00', '便利店陈列拍照|shop|18.00', '加油站会员拉新|oil|22.00', '药店商品价格采集|medicine|15.00', '充电站点位核实|charging|12.50'],
  问卷体验: ['社区团购使用习惯问卷|task|2.00', '新品零食试吃反馈|gift|8.00', '宠物用品体验官|pet|16.00'],
  金融开户: ['储蓄卡二类户开立|card|30.00', '证券开户不入金|ranking|45.00', '对公账户预约|security|120.00'],
}
/**
 * The first ending is empty, so the first round keeps the plain title.
 */
const places = ['', ' · 杭州专场', ' · 限量 200 份', ' · 当天结算', ' · 新手可做']

/**
 * Later categories get fewer rounds, from five for the first down to two for the fourth, which
 * makes 30 + 20 + 9 + 6 = 65 tasks.
 */
export const seedBounties = (): BountyTask[] => Object.entries(bounties).flatMap(([category, rows], at) =>
  places.slice(0, 5 - at).flatMap((place, round) => rows.map((row, index): BountyTask => {
    const [title, icon, price] = row.split('|') as [string, string, string]
    // Category, round and row each have their own digit, so ids are unique while a category has at
    // most ten rows. The second category, round 2, row 1 gives 221, and its 18 yuan rise by 50
    // cents a round to 19.
    const id = (at + 1) * 100 + round * 10 + index
    return {
      id, category, title: title + place, image: iconPicture(icon), commission: parseCents(price)! + round * 50,
      tui_type: at === 1 ? '地推' : id % 4 === 3 ? '' : '网推', is_rec: id % 5 === 0 ? 1 : 0,
      option: proofs[category]!,
      content: steps[category]!.map(([step, txt], n) => ({ img_list: [bannerPicture({ title: `${n + 1}. ${step}`, tone: 'orange', kind: 'phone' })], txt })),
    }
  })))

export interface Submission {
  id: number
  order_no: string
  user: string
  task: BountyTask
  /** 0 under review, 1 approved, 2 rejected. */
  order_status: 0 | 1 | 2
  reason: string
  /**
   * Holds all five keys; in seeded submissions, those that the task doesn't ask for are empty.
   */
  proof: Record<ProofKey, string>
  /** The bonus, in cents and in points. */
  extra: number
  extraPoints: number
  created_at: number
  /**
   * Unset while the submission is under review.
   */
  reviewed_at?: number
}

const reasons = ['截图不完整，请截取整个页面', '手机号已参加过该活动', '']
const people = [['李桐', '13900001207'], ['方知夏', '13900004418'], ['罗一鸣', '13900007736'], ['贺兰', '13900002951']] as const

/** Submissions of the test user and their team. */
export const seedSubmissions = (tasks: readonly BountyTask[]): Submission[] => Array.from({ length: 38 }, (_, at): Submission => {
  // Steps through the tasks five at a time, so with 65 tasks the same 13 come round again.
  const task = tasks[(at * 5) % tasks.length]!
  const own = at % 2 === 0
  // Even positions belong to the test user: 0, 2 and 4 are under review, 8, 18 and 28 rejected,
  // the rest approved. The team's are all approved. Statuses are set directly, so `review` doesn't
  // run and no reward is booked for them.
  const order_status = !own ? 1 : at < 6 ? 0 : at % 10 === 8 ? 2 : 1
  // Submissions lie 3.7 hours apart, newest first. The three under review are at most 18.5 hours
  // old, less than the one-day `pace`, so they start out waiting.
  const created_at = Date.now() - (at + 1) * 3.7 * hour
  const [name, mobile] = people[at % people.length]!
  const proof = { mobile, name, text1: '梧桐便利店', text2: '文三路 128 号', imgea: `${iconPicture('scan')},${iconPicture('shop')}` }
  // Ids count down from 38 as the entries get older. The rejected ones take each of the three
  // `reasons` once, including the empty one.
  return {
    id: 38 - at, order_no: `SJ${2026_0800 + 38 - at}`, user: own ? testUser.no : ['100003', '100004', '100005'][at % 3]!, task, order_status,
    reason: order_status === 2 ? reasons[Math.floor(at / 10) % 3]! : '',
    proof: Object.fromEntries(Object.entries(proof).map(([key, value]) => [key, task.option.includes(key as ProofKey) ? value : ''])) as Submission['proof'],
    extra: at % 8 === 4 ? 120 : 0, extraPoints: at % 6 === 0 ? 30_00 : 0, created_at,
    reviewed_at: order_status ? created_at + 2 * hour : undefined,
  }
})
