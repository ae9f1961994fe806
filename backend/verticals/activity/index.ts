import { bargains } from './bargains'
import { flashSales } from './flashSales'
import { groups } from './groups'
import { invitations } from './invitations'
import { presales } from './presales'

export default [bargains, groups, flashSales, presales, invitations]
