/** Is used once, for one of what was bought. */
export interface Voucher {
  id: number
  /** What people read out. */
  verify_code: string
  /** What its codes hold, for the shop's scanner. */
  verify_url: string
  used_at?: number
}

export const voucherOf = (id: number): Voucher => {
  const verify_code = String(260_101_000_000 + id)
  return { id, verify_code, verify_url: `o2o/voucher/${verify_code}` }
}

/** What a shop's keeper has taken out, in cents. */
export interface Withdrawal {
  withdraw_no: string
  shop: number
  withdraw_amount: number
  poundage: number
  /** 1 waits for the operator, 2 was paid, 3 was turned down and went back. */
  status: 1 | 2 | 3
  reject_reason: string
  remark: string
  serial_no: string
  /** Pictures that prove the payment. */
  thumb: string[]
  created_at: number
}

export const newWithdrawal = (own: Partial<Withdrawal> & Pick<Withdrawal, 'withdraw_no' | 'shop' | 'withdraw_amount'>): Withdrawal => ({
  poundage: feeOf(own.withdraw_amount), status: 1, reject_reason: '', remark: '', serial_no: '', thumb: [], created_at: Date.now(), ...own,
})

export const feeOf = (amount: number) => Math.round(amount * 0.006)
