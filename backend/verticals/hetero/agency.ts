import { ownBooks, type Books, type User } from '../../books'
import { yuan } from '../../money'
import { regionPath } from '../../regions'
import { ruleTexts } from '../../seed/texts'
import { Done, blame, refuse, type MemberCall, type Service } from '../../server/call'
import { timeText } from '../../times'
import { seedAgents, seedSettlements, type Application, type Settlement } from './seed'

export const agencyBooks = ownBooks(() => ({
  applications: [] as Application[],
  agents: seedAgents(),
  settlements: seedSettlements(),
}))

const agentOf = ({ books, user }: { books: Books; user: User }) => agencyBooks(books).agents.find(each => each.user === user.no)
const needAgent = (call: MemberCall) => agentOf(call) ?? refuse('您还不是区域代理')
const applicationOf = ({ books, user }: MemberCall) => agencyBooks(books).applications.findLast(each => each.user === user.no)

const amountOf = ({ orders }: Settlement) => orders.reduce((sum, { bonus }) => sum + bonus, 0)
const settlementsOf = ({ books, user }: MemberCall) =>
  agencyBooks(books).settlements.filter(each => each.user === user.no).toSorted((a, b) => b.created_at - a.created_at)

/** The list's time filter, as its first and last second. */
function readRange({ params }: MemberCall): [number, number] {
  if (!params.has('time')) return [0, Infinity]
  const time = params.raw.time
  if (!Array.isArray(time) || time.length !== 2 || !time.every(Number.isInteger)) blame('time is no pair of seconds')
  return time as [number, number]
}

/** Agents of a province, city or district, and their earnings from its orders. */
export const agency: Service = {
  member: {
    getHe_index: call => ({ status: agentOf(call) ? 1 : 0, agent_propaganda: ruleTexts.agency }),
    getHe_agentStatus: call => ({ status: applicationOf(call)?.status ?? -1 }),
    getHe_wait: () => ({ audit_wait: '' }),
    getHe_refuse: call => ({ refuse: '', refuse_reason: applicationOf(call)?.refuse_reason ?? '' }),

    getHe_regionalAgency: () => ({
      protocol_regional_agency_title: '',
      protocol_regional_agency_content: ruleTexts.regionalAgency,
    }),

    postHe_agentApply(call) {
      const { books, params, user } = call
      const agent_level = params.choice('agent_level', [1, 2, 3])
      const codes = [1, 2, 3].map(level => params.text(`address_code${level}`, { or: '' }))
      const path = regionPath(codes[agent_level - 1]!)
      if (path?.length !== agent_level || codes.some((code, at) => code !== (path[at]?.code ?? ''))) blame('an area that doesn\'t fit its level')
      const fields = {
        agent_name: params.text('agent_name', { max: 30 }),
        agent_mobile: params.mobile('agent_mobile'),
        agent_address: params.text('agent_address', { max: 200 }),
      }
      if (applicationOf(call)?.status === 0) refuse('您的申请正在审核中，请勿重复提交')
      agencyBooks(books).applications.push({
        user: user.no, address_code1: codes[0]!, address_code2: codes[1]!, address_code3: codes[2]!, agent_level, ...fields,
        status: 0, refuse_reason: '',
      })
      return new Done('提交成功，请等待审核')
    },

    getHe_agencyIndex(call) {
      const { agent_name, areas } = needAgent(call)
      const amounts = settlementsOf(call).map(amountOf)
      const sum = (some: number[]) => yuan(some.reduce((total, each) => total + each, 0))
      return {
        avatar: call.user.avatar, agent_name, agent_level: Math.min(...areas.map(each => each.agent_level)),
        balance: sum(amounts.slice(0, 4)), total: sum(amounts), agent_propaganda: ruleTexts.agencyRules,
      }
    },

    getHe_agentList: call => needAgent(call).areas.map(({ code, agent_level, proportion }) => {
      const names = regionPath(code)!.map(({ name }) => name)
      return { address_code1: names[0], address_code2: names[1] ?? '', address_code3: names[2] ?? '', agent_level, proportion }
    }),

    postHe_detailList(call) {
      const [first, last] = readRange(call)
      const rows = settlementsOf(call).filter(({ created_at }) => created_at >= first * 1000 && created_at < (last + 1) * 1000)
      return {
        list: call.params.pageOf(rows, 10, 'page_size').map(each =>
          ({ id: each.id, settlement_name: each.settlement_name, money: yuan(amountOf(each)), created_at: timeText(each.created_at) })),
      }
    },

    postHe_detailInfo(call) {
      const id = call.params.id('id')
      const settlement = settlementsOf(call).find(each => each.id === id) ?? refuse('分红记录不存在')
      return {
        remarks: settlement.settlement_name, created_at: timeText(settlement.created_at), amount: yuan(amountOf(settlement)),
        list: call.params.pageOf(settlement.orders).map(({ order_no, created_at, bonus }) =>
          ({ order_no, created_at: timeText(created_at), bonus: yuan(bonus) })),
      }
    },
  },
}
