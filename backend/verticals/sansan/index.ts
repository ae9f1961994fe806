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

/** Each scheme has its own file and data. Their goods are in `goods.ts`; their extra accounts use `kits/accountBook.ts`. */
export default [matrix, chain, packages, contribution, ...plants, vouchers, provincial, zone, lottery, passes, network, staff]
