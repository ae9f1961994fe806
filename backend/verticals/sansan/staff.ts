import { ownBooks, type Books } from '../../books'
import { around } from '../../kits/around'
import { yuan } from '../../money'
import { logoPicture } from '../../pictures'
import { testUser } from '../../seed/users'
import { blame, Done, refuse, type MemberCall, type Service } from '../../server/call'
import { day, hour, timeText } from '../../times'
import { metres } from '../o2o/shops'
import { shopNames, within } from './network'
import { people } from './people'

/** 0 under review, 1 approved, 2 refused. */
interface Application {
  user: string
  check_status: 0 | 1 | 2
  refuse_reason?: string
}

interface StaffApplication extends Application {
  name: string
  mobile: string
  id_no: string
  invite_code: string
}

interface Visit {
  user: string
  date: string
  merchant_name: string
  visit_type: 1 | 2
  extend_business: string[]
  visit_content: string
  visit_result: 0 | 1
}

interface Shop {
  spname: string
  /** True if the user manages the shop, false if a member of their team does. */
  own: boolean
  /** The values of the list's filter that it matches. */
  kinds: number[]
  joined: number
  month_yj: number
  business_rate: number
}

const levels = ['见习商务', '初级商务', '中级商务', '高级商务']
const codeOf = ({ no }: { no: string }) => `SW${no.slice(-4)}`

export const staffBooks = ownBooks(books => ({
  applications: [
    { user: testUser.no, check_status: 1, name: '林小满', mobile: testUser.mobile, id_no: '330106199203154528', invite_code: 'SW0001' },
  ] as StaffApplication[],
  /** Applications to become a product selector for the mall. */
  selections: [] as Application[],
  /** In cents; 0 for no target. */
  targets: { own: 80_000_00, team: 600_000_00 },
  visits: seedVisits(books),
  shops: seedShops(),
}))

const talks = [
  '店主对扫码点单很感兴趣，约好周五带合同过来签约', '介绍了会员日的玩法，老板想先看隔壁店的数据', '帮店里重新拍了菜单，顺便教会了新来的收银员核销',
  '门店正在装修，下月初开业，留了资料和样品', '处理了两笔退款的疑问，店主表示会继续合作', '老板出差，和店长谈了满减活动，等回复',
  '第三次上门，费率谈妥，当场完成进件', '核对了上月结算单，补贴已经到账', '周边新开两家同行，建议上架工作日午餐套餐',
]

function seedVisits(books: Books): Visit[] {
  const team = people(books)
  return Array.from({ length: 27 }, (_, n) => ({
    user: testUser.no, date: timeText(Date.now() - (27 - n) * 1.4 * day).slice(0, 10), merchant_name: shopNames[n * 7 % shopNames.length]!,
    visit_type: n % 3 ? 1 : 2, extend_business: [1, ...n % 4 ? [] : [2]].map(step => codeOf(team[(n * step + 3) % team.length]!)),
    visit_content: talks[n % talks.length]!, visit_result: n % 9 === 6 || n % 9 === 0 ? 1 : 0,
  }))
}

const seedShops = () => Array.from({ length: shopNames.length * 2 }, (_, n): Shop => {
  const days = n * n * 0.9 + n % 3 * 0.4
  return {
    spname: n < shopNames.length ? shopNames[n]! : `${shopNames[n - shopNames.length]!}(${['二', '城南', '湖滨', '大学城'][n % 4]}店)`,
    own: n % 2 === 0, kinds: [n % 5 === 3 ? 2 : 1, ...n % 4 ? [3] : [], ...days < 30 ? [4] : [], ...days > 730 ? [5] : []],
    joined: Date.now() - days * day, month_yj: n % 4 ? 1_860_00 + n * 731_50 % 24_000_00 : 0, business_rate: 3 + n * 5 % 12,
  }
})

const zone = 8 * hour
/** A period's start and exclusive end. Types 1 to 3 are this month, week and day; 4 to 6 the previous ones. */
function period(type: number): [from: number, to: number] {
  const now = new Date(Date.now() + zone)
  const [year, month, date] = [now.getUTCFullYear(), now.getUTCMonth(), now.getUTCDate()]
  const back = type > 3 ? 1 : 0
  const monday = date - (now.getUTCDay() + 6) % 7
  const [from, to] = [
    [Date.UTC(year, month - back), Date.UTC(year, month - back + 1)],
    [Date.UTC(year, month, monday - 7 * back), Date.UTC(year, month, monday - 7 * back + 7)],
    [Date.UTC(year, month, date - back), Date.UTC(year, month, date - back + 1)],
  ][(type - 1) % 3]!
  return [from! - zone, to! - zone]
}
const isIn = (type: number, at: number) => {
  const [from, to] = period(type)
  return at >= from && at < to
}

const applicationOf = ({ books, user }: MemberCall) => staffBooks(books).applications.findLast(each => each.user === user.no)
const isStaff = (call: MemberCall) => applicationOf(call)?.check_status === 1

/** A user may apply again only after a rejection. */
function apply<One extends Application>(list: One[], application: One) {
  const last = list.findLast(({ user }) => user === application.user)
  if (last && last.check_status !== 2) blame('applied twice', '您已提交过申请')
  list.push(application)
}

/** Figures for the last eight months, oldest first, in cents. */
const months = (base: number) => Array.from({ length: 8 }, (_, n) => {
  const now = new Date(Date.now() + zone)
  const month = new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - 7 + n)).getUTCMonth() + 1
  return { month: `${month}月`, cents: base * (60 + (n * 37 + 11) % 50 + n * 4) }
})
const inTenThousands = (rows: ReturnType<typeof months>) =>
  rows.map(({ month, cents }) => ({ month, money: (cents / 1_000_000).toFixed(2) }))
const total = (rows: ReturnType<typeof months>) => yuan(rows.reduce((sum, { cents }) => sum + cents, 0))
const own = months(55_000)
const ofTeam = months(430_000)
const percent = (done: number, target: number) => (target ? Math.min(100, Math.round(done / target * 1000) / 10) : 0)

function teamOf(call: MemberCall) {
  const team = isStaff(call) ? people(call.books) : []
  const me = { name: call.user.realname || call.user.nickname, code: codeOf(call.user) }
  return team.map((person, n) => {
    const coach = n < 23 ? me : { name: team[n % 23]!.nickname, code: codeOf(team[n % 23]!) }
    const leader = n % 5 ? me : { name: '周明远', code: 'SW0001' }
    return {
      direct: n < 23, name: person.nickname, u_code: codeOf(person), level_name: levels[n * 3 % levels.length]!,
      cur_per_yj: yuan(3_200_00 + n * 1_234_50 % 21_000_00), cur_team_yj: yuan(n % 3 ? 0 : 28_000_00 + n * 2_310_00),
      p_name: coach.name, p_code: coach.code, team_manager_name: leader.name, team_manager_code: leader.code,
    }
  })
}

const shopsOf = (call: MemberCall) => (isStaff(call) ? staffBooks(call.books).shops : [])
const visitsOf = ({ books, user }: MemberCall) => staffBooks(books).visits.filter(each => each.user === user.no)

function visitCounts(call: MemberCall) {
  const visits = visitsOf(call)
  return {
    total: visits.filter(({ date }) => timeText(Date.now()).startsWith(date.slice(0, 7))).length,
    served: new Set(visits.filter(({ visit_type }) => visit_type === 2).map(({ merchant_name }) => merchant_name)).size,
  }
}

/** The staff who manage the network's shops: their team, figures and visits. */
export const staff: Service = {
  member: {
    getSanLf_applyBusiness(call) {
      const { user: _, ...application } = applicationOf(call) ?? {}
      return 'name' in application ? application : null
    },
    postSanLf_applyBusiness(call) {
      const { books, params, user } = call
      const [name, mobile, id_no, invite_code] = ['name', 'mobile', 'id_no', 'invite_code'].map(field => params.text(field)) as
        [string, string, string, string]
      if (!/^SW\d{4}$/.test(invite_code)) refuse('邀请码不存在')
      apply(staffBooks(books).applications, { user: user.no, check_status: 0, name, mobile, id_no, invite_code })
      return new Done('提交成功')
    },
    getSanLf_applyXuan({ books, user }) {
      const application = staffBooks(books).selections.findLast(each => each.user === user.no)
      return application ? { check_status: application.check_status, refuse_reason: application.refuse_reason } : null
    },
    postSanLf_applyXuan({ books, user }) {
      apply(staffBooks(books).selections, { user: user.no, check_status: 0 })
      return new Done('申请成功')
    },

    getSanLf_businessYjdata(call) {
      if (!isStaff(call)) return null
      const { targets } = staffBooks(call.books)
      const [mine, teams] = [own, ofTeam].map(rows => rows.at(-1)!.cents) as [number, number]
      const ranked = (step: number) =>
        people(call.books).slice(step, step + 10).map(({ nickname: name }, n) => ({ name, cents: (12 - n) * step * 931_700 }))
      return {
        level_name: levels[1], team_num: teamOf(call).length, condition_str: '晋级中级商务还需个人月业绩达到', next_level_yj: yuan(100_000_00),
        cur_month_yj: yuan(mine), per_percent: percent(mine, 100_000_00),
        target_yj: targets.own / 100, target_team_yj: targets.team / 100,
        target_per_percent: percent(mine, targets.own), target_team_percent: percent(teams, targets.team), cur_team_yj: yuan(teams),
        history_per_yj: inTenThousands(own), history_team_yj: inTenThousands(ofTeam), total_peryj: total(own), total_teamyj: total(ofTeam),
        per_yj: ranked(2).map(({ name, cents }) => ({ name, per_yj: yuan(cents) })),
        team_yj: ranked(7).map(({ name, cents }) => ({ name, team_yj: yuan(cents) })),
      }
    },

    getSanLf_businessTeam(call) {
      const direct = teamOf(call).filter(each => each.direct)
      return {
        team_num: teamOf(call).length, dir_num: direct.length,
        dir_yj: yuan(direct.reduce((sum, { cur_per_yj }) => sum + Math.round(Number(cur_per_yj) * 100), 0)),
      }
    },
    getSanLf_businessTeamDetail(call) {
      const team = teamOf(call)
      const type = call.params.choice('type', [1, 2])
      const word = call.params.text('keyword', { or: '' })
      const found = team.filter(({ direct, name, u_code }) => (type === 2 || direct) && `${name} ${u_code}`.includes(word))
      return {
        team_num: team.length, dir_num: team.filter(({ direct }) => direct).length,
        teams: call.params.pageOf(found, 10, 'page_size').map(({ direct: _, ...each }) => each),
      }
    },

    getSanLf_merchantData(call) {
      if (!isStaff(call)) return null
      const shops = shopsOf(call)
      const live = shops.filter(({ kinds }) => kinds.includes(3)).length
      const visits = visitCounts(call)
      const month = shops.reduce((sum, { month_yj }) => sum + month_yj, 0)
      return {
        total_merchant_num: shops.length, live_merchant_num: live, live_percent: percent(live, shops.length),
        cur_month_merchant_num: shops.filter(shop => shop.own && isIn(1, shop.joined)).length,
        total_visit_num: visits.total, service_visit_num: visits.served, total_merchant_yj: yuan(month * 9), cur_merchant_yj: yuan(month),
        history_per_yj: inTenThousands(own), total_yj: total(own),
      }
    },
    getSanLf_merchantList(call) {
      const { params } = call
      const isLocated = params.text('lng', { or: '' }) !== ''
      const position = isLocated ? { lng: Number(params.text('lng')), lat: Number(params.text('lat')) } : { lng: 120.13, lat: 30.276 }
      const type = params.choice('type', [1, 2])
      const time = params.choice('time_type', [1, 2, 3, 4, 5, 6], { or: 0 })
      const kind = params.choice('merchant_type', [1, 2, 3, 4, 5], { or: 0 })
      const word = params.text('keyword', { or: '' })
      const keepers = teamOf(call)
      const shops = shopsOf(call).map((shop, n) => ({ shop, ...around(position, n), keeper: keepers[n % 23]! }))
        .filter(({ shop, keeper }) => shop.own === (type === 2) && (!time || isIn(time, shop.joined))
          && (!kind || shop.kinds.includes(kind)) && `${keeper.name} ${keeper.u_code}`.includes(word))
      return {
        merchants: params.pageOf(shops, 10, 'page_size').map(({ shop, away, street }) => ({
          logo: logoPicture(shop.spname), spname: shop.spname, address: `${street}${12 + away % 180}号`,
          distance: isLocated ? metres(away) : '', business_rate: shop.business_rate, month_yj: yuan(shop.month_yj),
        })),
      }
    },

    getSanLf_visitLog(call) {
      const { params } = call
      const word = params.text('merchant_name', { or: '' })
      const isWithin = within(params)
      const found = visitsOf(call).toReversed()
        .filter(({ merchant_name, date }) => merchant_name.includes(word) && isWithin(Date.parse(date) - zone))
      const { total: total_visit_num, served: service_vist_num } = visitCounts(call)
      const names = new Map(people(call.books).map(person => [codeOf(person), person.nickname]))
      return {
        total_visit_num, service_vist_num,
        list: params.pageOf(found, 10, 'page_size').map(({ user: _, extend_business, ...visit }) => ({
          ...visit, visit_type: ['跟进', '服务商家'][visit.visit_type - 1], visit_result: visit.visit_result ? '是' : '否',
          extend_business_name: extend_business.map(code => names.get(code) ?? code),
        })),
      }
    },
    postSanLf_submitVisitLog(call) {
      const { params, user } = call
      if (!isStaff(call)) blame('a visit by somebody who is no staff', '您还不是商务')
      const companions = params.raw.extend_business
      const areCodes = Array.isArray(companions) && companions.every(code => typeof code === 'string' && code)
      if (!areCodes || !companions.length || companions.length > 5) {
        return blame(`extend_business is malformed: ${JSON.stringify(companions)}`)
      }
      const known = new Set(people(call.books).map(codeOf))
      if (!companions.every(code => known.has(code as string))) refuse('随行商务的邀请码不存在')
      params.choice('merchant_status', [0, 1])
      params.text('advice', { or: '' })
      staffBooks(call.books).visits.push({
        user: user.no, date: params.text('date', { pattern: /^\d{4}-\d\d-\d\d$/ }), merchant_name: params.text('merchant_name'),
        visit_type: params.choice('visit_type', [1, 2]), extend_business: companions as string[], visit_content: params.text('visit_content'),
        visit_result: params.choice('visit_result', [0, 1]),
      })
      return new Done('提交成功')
    },
  },
}
