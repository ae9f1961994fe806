/** All storage keys, by how long their values last: what one user leaves on the phone must not reach the next. */
export const storageKeys = {
  /** Until the session ends, even if the backend ends it. */
  session: ['uSid', 'userInfo', 'tiktokInfo'],
  /** Until the user logs out. If the backend has ended the session: until another user logs in. */
  login: [
    'lastUser', 'loginRedirect', 'wx_openId', 'openid', 'incode', 'huiWc', 'vphopen', 'countdown',
    'orderArr', 'houseParam', 'houseFee', 'bwcInfo', 'tiktokTask', 'rechargeTel', 'rechargeElec', 'rechargeGas',
  ],
  /** Until the user deletes the account. The picked address (`checkAddress`) carries its user's number, and is shown to nobody else. */
  account: ['checkAddress', 'lng', 'lat', 'regeocode'],
  /**
   * Values of the phone and the operator. `sent` and `pointsGiven` are about money: each of their entries carries its user's number, and
   * waits for that user's next login.
   */
  phone: [
    'dispose', 'calibrationTimeDifference', 'platformDefaultConfig', 'platformBar', 'cityJson', 'cityJsonTwo', 'copiedText',
    'has_read_privacy', 'setPerson', 'setPush', 'guideFlag', 'bwcFlag', 'brokerFalg', 'tiktokTips', 'sent', 'pointsGiven',
    'developers_consent',
  ],
} as const

export type Lifetime = keyof typeof storageKeys
export type StorageKey = typeof storageKeys[Lifetime][number]
