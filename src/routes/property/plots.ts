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

export const homeText = ({ building_num, building_unit, floor, room_num }: HomeNumber) =>
  `${building_num}栋${building_unit}单元${floor}层${room_num}`
