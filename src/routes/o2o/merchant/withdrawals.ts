/** Whether a shop's keeper can take money out: the service names its switch in either way. */
export interface WithdrawalSettings {
  valve?: number | string
  value?: number | string
}

/** 1 open, 0 closed. */
export const switchOf = ({ valve, value }: WithdrawalSettings) => Number(valve ?? value)
