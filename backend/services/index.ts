import type { Service } from '../server/call'
import { address } from './address'
import { cart } from './cart'
import { common } from './common'
import { design } from './design'
import { evaluate } from './evaluate'
import { finance } from './finance'
import { kept } from './kept'
import { login } from './login'
import { message } from './message'
import { order } from './order'
import { orders } from './orders'
import { profile } from './profile'
import { refund } from './refund'
import { search } from './search'
import { shop } from './shop'
import { sign } from './sign'
import { store } from './store'
import { texts } from './texts'
import { user } from './user'

/** The common services and the mall. Verticals are loaded from their own folders. */
export const services: Service[] = [
  common, login, user, profile, finance, sign, address, design, shop, store, kept, message, search, cart, order, orders, refund, evaluate,
  texts,
]
