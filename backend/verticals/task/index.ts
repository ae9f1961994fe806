import { alliance } from './alliance'
import { bounties } from './bounties'
import { charging } from './charging'
import { creditCards } from './creditCards'
import { deals } from './deals'
import { providerOrders } from './providerOrders'
import { refuelling } from './refuelling'
import { shopDirectory } from './shopDirectory'
import { videoTasks } from './videoTasks'

/** Tasks and deals of outside providers. */
export default [alliance, bounties, charging, creditCards, deals, providerOrders, refuelling, shopDirectory, videoTasks]
