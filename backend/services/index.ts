import type { Service } from '../server/call'
import { address } from './address'
import { common } from './common'
import { design } from './design'
import { express } from './express'
import { login } from './login'
import { o2o } from './o2o'
import { shop } from './shop'
import { tbk } from './tbk'
import { user } from './user'

export const services: Service[] = [common, login, user, address, design, shop, tbk, express, o2o]
