import { chain } from './chain'
import { contribution } from './contribution'
import './goods'
import { lottery } from './lottery'
import { matrix } from './matrix'
import { network } from './network'
import { packages } from './packages'
import { passes } from './passes'
import { plants } from './plants'
import { provincial } from './provincial'
import { staff } from './staff'
import { vouchers } from './vouchers'
import { zone } from './zone'

/**
 * A file for each scheme, with its own books. What all of them sell stands in `goods.ts`; what members hold in accounts of a scheme's
 * own is kept by `kits/accountBook.ts`.
 */
export default [matrix, chain, packages, contribution, ...plants, vouchers, provincial, zone, lottery, passes, network, staff]
