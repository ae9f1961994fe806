/** Whether a shopkeeper can withdraw. The backend calls the switch either `valve` or `value`. */
export interface WithdrawalSettings {
  valve?: number | string
  value?: number | string
}

/** 1 open, 0 closed. */
export const switchOf = ({ valve, value }: WithdrawalSettings) => Number(valve ?? value)
