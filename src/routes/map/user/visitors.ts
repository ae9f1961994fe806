import { post } from '@/api'
import { useLoaded } from '@/common/loaded'

interface Day { transDay: string; transNum: Amount }

export interface VisitorStatistics {
  today_visitor: Amount
  total_visitor: Amount
  visitor_list: { avatar: string }[]
  visitor_trend_list: Day[]
  /** `type` 1 shows the change in green, else in red. */
  visitor_details_list: (Day & { percent: string; type: Code })[]
}

/** Statistics on the visitors of the user's page. */
export const useVisitors = () => useLoaded(options => post<VisitorStatistics>('postMa_VisitorList', undefined, options))
