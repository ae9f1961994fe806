/** A prize won in the lucky draw. */
export interface WinRecord {
  img_url: string
  name: string
  created_at: string
  /** 1 credited to the balance, 2 to the commission, 3 handed over by the operator. */
  type: number | string
}
