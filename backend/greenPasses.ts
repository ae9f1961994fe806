import { ownBooks } from './books'
import { accountBook, seedAccount } from './kits/accountBook'
import { testUser } from './seed/users'

export type PassChange = '套餐释放' | '购买消耗' | '退款退回' | '闪兑转出' | '闪兑转入' | '挂卖' | '互转转出' | '互转转入'

/** The value of one pass, in yuan. */
export const passPrice = 10

/** The test user's history, as `[change, hundredths of a pass, days ago]`. */
export const seededChanges = Array.from({ length: 27 }, (_, n): [PassChange, number, number] => (
  n % 4 === 3 ? ['购买消耗', -5_00, 54 - n * 2] : ['套餐释放', 4_00 + n * 37 % 500, 54 - n * 2]
))

const entries = ownBooks(() => seedAccount(testUser.no, seededChanges))

/** The pass account: members of the group-buy zone pay with passes on top of money. In hundredths of a pass. */
export const greenPasses = accountBook('通行证', entries)
