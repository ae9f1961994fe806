import { cancellationAgreement, ruleTexts } from '../seed/texts'
import type { Service } from '../server/call'

/** Rules and agreements that the client shows verbatim. An endpoint that returns more than the text belongs in its own service. */
export const texts: Service = {
  guest: {
    getLo_writtenAgreement: () => ({ content: cancellationAgreement }),
    getMer_agreement: () => ({ agreement: ruleTexts.shopEntry }),
    getSh_couponsRule: () => ({ coupons_rule: ruleTexts.coupons }),
    getOt_agreement: () => ({ agreement: ruleTexts.localEntry }),
    postEx_agreement: () => ({ agreement: ruleTexts.courier.content, agreement_title: ruleTexts.courier.title }),
  },
}
