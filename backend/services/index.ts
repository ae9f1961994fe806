import type { Service } from '../server/call'
import { address } from './address'
import { cart } from './cart'
import { common } from './common'
import { design } from './design'
import { evaluate } from './evaluate'
import { express } from './express'
import { finance } from './finance'
import { login } from './login'
import { mobileCard } from './mobileCard'
import { movie } from './movie'
import { o2o } from './o2o'
import { order } from './order'
import { orders } from './orders'
import { points } from './points'
import { profile } from './profile'
import { refund } from './refund'
import { shop } from './shop'
import { supply } from './supply'
import { task } from './task'
import { tbk } from './tbk'
import { texts } from './texts'
import { user } from './user'
import { wikeyun } from './wikeyun'

export const services: Service[] = [
  common, login, user, profile, finance, address, design, shop, cart, supply, points, order, orders, refund, evaluate, tbk, express, o2o,
  task, wikeyun, mobileCard, movie, texts,
]
