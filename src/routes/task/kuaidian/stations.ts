import { decimal } from '@/common/utils'

export interface ChargingTag {
  /** 1: what parking costs. */
  tagType: Code
  tagName?: string
  tagDesc?: string
}

interface Connectors {
  /** Fast ones, and slow ones: how many there are, how many are free, and what a kWh costs. */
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

/** What a kWh costs for a part of the day. */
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
  /** The period in force: "08:00:00-12:00:00". */
  currentTime?: string
}

const isParking = ({ tagType }: ChargingTag) => Number(tagType) === 1

/** What parking costs, for a list. */
export function parkTxt({ chargeTagList }: Pick<ChargingStation, 'chargeTagList'>): string {
  const { tagDesc, tagName } = chargeTagList?.find(isParking) ?? {}
  return tagDesc || tagName || ''
}
export const pankTag = ({ chargeTagList }: Pick<ChargingStation, 'chargeTagList'>) => chargeTagList?.findLast(isParking)

/** Each name once. */
export const dedupTag = ({ chargeTagList }: Pick<ChargingStation, 'chargeTagList'>) =>
  (chargeTagList ?? []).filter(({ tagName }, at, all) => all.findIndex(each => each.tagName === tagName) === at)

/** "08:00:00" as "08:00", of one time or of several joined by "-". */
export const shortTime = (times: string) => times.split('-').map(time => `${time.slice(0, 2)}:${time.slice(3, 5)}`).join('-')

/** The periods of a price list with what they come to, those that cost least, and the one in force. */
export function readPeriods(periods: readonly ChargingPricePeriod[], currentTime = '') {
  const rows = periods.map(period => ({ ...period, total: decimal.add(period.elecPrice, period.sevicePrice) }))
  const least = Math.min(...rows.map(({ total }) => total))
  return rows.map(row => ({
    ...row, isLowest: row.total === least, isNow: Boolean(currentTime) && currentTime === `${row.startTime}-${row.endTime}`,
  }))
}
