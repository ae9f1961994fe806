import { alliance } from './alliance'
import { bounties } from './bounties'
import { creditCards } from './creditCards'
import { deals } from './deals'
import { shopDirectory } from './shopDirectory'
import { videoTasks } from './videoTasks'

/** Tasks and deals of outside providers. */
export default [alliance, bounties, creditCards, deals, shopDirectory, videoTasks]
