import { shallowRef } from 'vue'

/** Somebody whom the user travels with, or the user. */
export interface Traveller {
  id: number | string
  name: string
  sex: string
  /** Year, month and day. */
  birth_day: string
  country: string
  /** Of the phone number, without its "+". */
  country_code: number | string
  mobile: string
  card_type: number | string
  card_no: string
}

/** The papers that somebody can travel with. */
export const papers = [{ value: 1, text: '身份证' }, { value: 2, text: '护照' }, { value: 3, text: '军人证' }]
export const paperName = (type: number | string) => (papers.find(({ value }) => value === Number(type)) ?? papers[0]!).text

/* Both hand papers from page to page, so they never touch the phone's store. */

/** Who goes on the journey that is being ordered. */
export const personnelArr = shallowRef<readonly Traveller[]>([])
/** Whose record is being edited. */
export const personnelInfo = shallowRef<Traveller>()
