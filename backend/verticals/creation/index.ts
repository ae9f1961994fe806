import { accounts } from './accounts'
import { membership } from './membership'
import { creatorOrders } from './orders'
import { videos } from './videos'

export { creationBooks } from './books'

export default [accounts, creatorOrders, membership, videos]
