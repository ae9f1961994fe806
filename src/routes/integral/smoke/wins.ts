/** Something that was won in the lucky draw. */
export interface WinRecord {
  img_url: string
  name: string
  created_at: string
  /** 1 went to the balance, 2 to the commission, 3 is handed over by the operator. */
  type: number | string
}
