import { bargains } from './bargains'
import { flashSales } from './flashSales'
import { groups } from './groups'

export default [bargains, groups, flashSales]
