import { get, post, type Call, type CallOptions } from '@/api'
import { pointsName } from '@/common/settings'

interface RuleText<Data = never> {
  /** The initial title. `heading` can replace it from the response. */
  title?: string
  request: (options: CallOptions) => Call<Data>
  /** Extracts the HTML from the response. */
  text: (data: Data) => string | undefined
  heading?: (data: Data) => string | undefined
}

const rule = <Data>(text: RuleText<Data>) => text as unknown as RuleText<unknown>

const escaped: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;' }

/** Converts plain text to HTML, keeping its line breaks. */
const lines = (text?: Scalar | null) => String(text ?? '').replace(/[&<>]/g, mark => escaped[mark]!).replace(/\r\n?|\n/g, '<br/>')

/** The operator's rules, agreements and explanations, keyed by the number with which pages link to them. */
export const ruleTexts: Record<string, RuleText<unknown>> = {
  1: rule<{ withdrawal_detail: string }>({
    title: '提现规则', request: options => get('getRe_financeDetail', {}, options), text: data => data.withdrawal_detail,
  }),
  2: rule<{ explain: string }>({
    request: options => get('getUs_integralIndex', {}, options), text: data => lines(data.explain), heading: () => `${pointsName()}说明`,
  }),
  3: rule<{ noun_explain: { title: string; content: string } }>({
    request: options => post('postFa_index', undefined, options),
    text: data => data.noun_explain.content, heading: data => data.noun_explain.title,
  }),
  4: rule<{ agreement: string }>({
    title: '店铺入驻协议', request: options => get('getMer_agreement', {}, options), text: data => data.agreement,
  }),
  5: rule<{ agent_propaganda: string }>({
    title: '代理宣传说明', request: options => get('getHe_index', {}, options), text: data => data.agent_propaganda,
  }),
  6: rule<{ protocol_regional_agency_title: string; protocol_regional_agency_content: string }>({
    request: options => get('getHe_regionalAgency', {}, options),
    text: data => data.protocol_regional_agency_content,
    heading: data => data.protocol_regional_agency_title || '区域代理申请协议',
  }),
  7: rule<{ agent_propaganda: string }>({
    title: '代理规则说明', request: options => get('getHe_agencyIndex', {}, options), text: data => data.agent_propaganda,
  }),
  8: rule<{ activity: { rule: string } }>({
    title: '规则说明', request: options => get('getTK_freeActivity', {}, options), text: data => data.activity.rule,
  }),
  9: rule<{ coupons_rule: string }>({
    title: '优惠券说明', request: options => get('getSh_couponsRule', {}, options), text: data => data.coupons_rule,
  }),
  10: rule<{ info: { rules_text: string } }>({
    title: '拉新规则说明', request: options => get('getLa_index', {}, options), text: data => data.info.rules_text,
  }),
  11: rule<{ agreement: string }>({
    title: 'O2O入驻协议', request: options => get('getOt_agreement', {}, options), text: data => data.agreement,
  }),
  12: rule<{ agreement: string; agreement_title: string }>({
    title: '快递服务协议',
    request: options => post('postEx_agreement', undefined, options),
    text: data => data.agreement,
    heading: data => data.agreement_title || undefined,
  }),
  13: rule<{ service_agreement: string }>({
    title: '配送协议', request: options => post('getOt_goodsType', undefined, options), text: data => data.service_agreement,
  }),
  14: rule<{ detail: string }>({
    title: '提现规则', request: options => get('getOt_AdminWithdrawSet', {}, options), text: data => data.detail,
  }),
}
