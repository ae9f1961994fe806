import { testUser } from '../../seed/users'

/** A saved traveller: the user or a companion. */
export interface Traveller {
  id: number
  user: string
  name: string
  sex: '男' | '女'
  birth_day: string
  country: string
  country_code: string
  mobile: string
  /** 1 identity card, 2 passport, 3 military ID. */
  card_type: 1 | 2 | 3
  card_no: string
}

const home = { user: testUser.no, country: '中国', country_code: '86', card_type: 1 } as const

export const seedTravellers = (): Traveller[] => [
  { ...home, id: 1, name: '林小满', sex: '女', birth_day: '1992-03-15', mobile: '13800000002', card_no: '330106199203150027' },
  { ...home, id: 2, name: '陈屿', sex: '男', birth_day: '1988-11-02', mobile: '13800000003', card_no: '310105198811020037' },
  { ...home, id: 3, name: '林若安', sex: '女', birth_day: '2017-06-08', mobile: '13800000002', card_type: 2, card_no: 'EJ4821067' },
]
