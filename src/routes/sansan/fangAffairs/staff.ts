import { get } from '@/api'
import { useFigures } from '@/common/loaded'
import { reviewState } from '@/kits/forms/application'

/** An application to join the business staff. */
export interface StaffApplication {
  /** 0 under review, 1 approved, 2 rejected. */
  check_status: Code
  name: string
  mobile: string
  id_no: string
  /** The team leader's invite code. */
  invite_code: string
  refuse_reason?: string
}

/** The status of the user's own application: -1 for none, undefined until it has loaded. */
export const useStaffState = () => useFigures(
  options => get<StaffApplication | null>('getSanLf_applyBusiness', {}, options),
  application => reviewState(application?.check_status), { once: true },
)
export const approved = 1

export interface VisitLog {
  merchant_name: string
  date: string
  visit_type: string
  visit_result: Code
  extend_business_name?: string[]
  visit_content: string
}
