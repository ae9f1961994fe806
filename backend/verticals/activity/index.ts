import { bargains } from './bargains'
import { flashSales } from './flashSales'
import { groups } from './groups'
import { presales } from './presales'

export default [bargains, groups, flashSales, presales]
