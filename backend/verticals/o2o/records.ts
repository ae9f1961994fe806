/** A single-use voucher for one unit of an order. */
export interface Voucher {
  id: number
  /** The code that a customer reads out. */
  verify_code: string
  /** The content of its scannable codes. */
  verify_url: string
  used_at?: number
}

export const voucherOf = (id: number): Voucher => {
  const verify_code = String(260_101_000_000 + id)
  return { id, verify_code, verify_url: `o2o/voucher/${verify_code}` }
}

/** A shop owner's withdrawal, in cents. */
export interface Withdrawal {
  withdraw_no: string
  shop: number
  withdraw_amount: number
  poundage: number
  /** 1 pending, 2 paid, 3 rejected and returned to the account. */
  status: 1 | 2 | 3
  reject_reason: string
  remark: string
  serial_no: string
  /** Pictures of the proof of payment. */
  thumb: string[]
  created_at: number
}

export const newWithdrawal = (own: Partial<Withdrawal> & Pick<Withdrawal, 'withdraw_no' | 'shop' | 'withdraw_amount'>): Withdrawal => ({
  poundage: feeOf(own.withdraw_amount), status: 1, reject_reason: '', remark: '', serial_no: '', thumb: [], created_at: Date.now(), ...own,
})

export const feeOf = (amount: number) => Math.round(amount * 0.006)
