import { decimal } from '@/common/utils'

export interface ChargingTag {
  /** 1: a parking fee tag. */
  tagType: Code
  tagName?: string
  tagDesc?: string
}

interface Connectors {
  /** For fast (direct) and slow (alternate) connectors: the total, the number available, and the price per kWh. */
  directCount: Amount
  directFreeCount: Amount
  directFeeRemark: string
  alternateCount: Amount
  alternateFreeCount: Amount
  alternateFeeRemark: string
}

export interface ChargingStation extends Connectors {
  stationId: Id
  stationName: string
  /** In km. */
  distance: Amount
  openTime: string
  originalDirectFeeRemark: string
  originalAlternateFeeRemark: string
  chargeTagList?: ChargingTag[] | null
}

/** The price per kWh for one period of the day. */
export interface ChargingPricePeriod {
  startTime: string
  endTime: string
  elecPrice: Amount
  sevicePrice: Amount
}

export interface ChargingStationDetail extends Connectors {
  stationName: string
  chargeTagList?: ChargingTag[] | null
  openTime: string
  address: string
  distance: Amount
  stationLat: Coordinate
  stationLng: Coordinate
  pictures?: string[] | null
  directPolicies?: ChargingPricePeriod[] | null
  alternatePolicies?: ChargingPricePeriod[] | null
  /** The current period, e.g. "08:00:00-12:00:00". */
  currentTime?: string
}

const isParking = ({ tagType }: ChargingTag) => Number(tagType) === 1

/** The parking fee text for lists. */
export function parkTxt({ chargeTagList }: Pick<ChargingStation, 'chargeTagList'>): string {
  const { tagDesc, tagName } = chargeTagList?.find(isParking) ?? {}
  return tagDesc || tagName || ''
}
export const pankTag = ({ chargeTagList }: Pick<ChargingStation, 'chargeTagList'>) => chargeTagList?.findLast(isParking)

/** The tags without duplicate names. */
export const dedupTag = ({ chargeTagList }: Pick<ChargingStation, 'chargeTagList'>) =>
  (chargeTagList ?? []).filter(({ tagName }, at, all) => all.findIndex(each => each.tagName === tagName) === at)

/** Shortens "08:00:00" to "08:00", in one time or several joined by "-". */
export const shortTime = (times: Scalar) => String(times).split('-').map(time => `${time.slice(0, 2)}:${time.slice(3, 5)}`).join('-')

/** Adds each period's total price, and marks the cheapest periods and the current one. */
export function readPeriods(periods: readonly ChargingPricePeriod[], currentTime = '') {
  const rows = periods.map(period => ({ ...period, total: decimal.add(period.elecPrice, period.sevicePrice) }))
  const least = Math.min(...rows.map(({ total }) => total))
  return rows.map(row => ({
    ...row, isLowest: row.total === least, isNow: Boolean(currentTime) && currentTime === `${row.startTime}-${row.endTime}`,
  }))
}
