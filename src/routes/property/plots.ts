import { known } from '@/common/utils'

/** A residential community. */
export interface PlotRecord {
  id: Id
  plot_name: string
  plot_address: string
  pic_url: string
}

/** A home's location within its community. */
export interface HomeNumber {
  building_num: Scalar
  building_unit: Scalar
  floor: Scalar
  room_num: Scalar
}

/** The user's application to be bound to a home. */
export interface ApplyRecord extends PlotRecord, HomeNumber {
  owner_id: Id
  /** 1 under review, 2 approved, 3 rejected. */
  status: Code
  steward_name: string
  steward_mobile: string
}

export const homeText = ({ building_num, building_unit, floor, room_num }: HomeNumber, storey = '层') =>
  [known`${building_num}栋`, known`${building_unit}单元`, known`${floor}${storey}`, room_num].join('')

/** A home after its community: "江南春晓-4栋2单元7层704". */
export const homeTitle = (home: HomeNumber & { plot_name: string }) => [home.plot_name, homeText(home)].filter(Boolean).join('-')
