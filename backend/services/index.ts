import type { Service } from '../server/call'
import { address } from './address'
import { common } from './common'
import { design } from './design'
import { express } from './express'
import { login } from './login'
import { o2o } from './o2o'
import { profile } from './profile'
import { shop } from './shop'
import { tbk } from './tbk'
import { texts } from './texts'
import { user } from './user'

export const services: Service[] = [common, login, user, profile, address, design, shop, tbk, express, o2o, texts]
