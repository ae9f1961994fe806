import { shallowRef } from 'vue'

/** A traveller: the user or a companion. */
export interface Traveller {
  id: number | string
  name: string
  sex: string
  /** Year, month and day. */
  birth_day: string
  country: string
  /** The dial code, without "+". */
  country_code: number | string
  mobile: string
  card_type: number | string
  card_no: string
}

/** The accepted types of ID document. */
export const papers = [{ value: 1, text: '身份证' }, { value: 2, text: '护照' }, { value: 3, text: '军人证' }]
/** An unknown type counts as an identity card. */
export const paperOf = (type: number | string) => papers.find(({ value }) => value === Number(type)) ?? papers[0]!

/* These two pass ID details between pages, so they are kept in memory and never stored on the phone. */

/** The travellers selected for the tour being ordered. */
export const personnelArr = shallowRef<readonly Traveller[]>([])
/** The traveller being edited. */
export const personnelInfo = shallowRef<Traveller>()
