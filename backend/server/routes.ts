import { endpointCatalogue, type EndpointKey } from '../../src/api/endpoints'
import { services } from '../services'
import type { Call, GuestCall, MemberCall } from './call'

export type Handler =
  | { access: 'open'; run: (call: Call) => unknown }
  | { access: 'guest'; run: (call: GuestCall) => unknown }
  | { access: 'member'; run: (call: MemberCall) => unknown }

export interface Route {
  /** Every key that names the path; requests are logged under the one that is answered. */
  keys: EndpointKey[]
  key: EndpointKey
  handler?: Handler
}

export function buildRoutes(): Map<string, Route> {
  const routes = new Map<string, Route>()
  for (const [key, address] of Object.entries(endpointCatalogue) as [EndpointKey, string][]) {
    const path = address.split('?')[0]!
    const route = routes.get(path)
    if (route) route.keys.push(key)
    else routes.set(path, { keys: [key], key })
  }
  const add = (key: string, handler: Handler) => {
    const route = routes.get(endpointCatalogue[key as EndpointKey].split('?')[0]!)!
    if (route.handler) throw new Error(`${key} and ${route.key} share one path: one handler must answer both`)
    route.key = key as EndpointKey
    route.handler = handler
  }
  for (const { open = {}, guest = {}, member = {} } of services) {
    for (const [key, run] of Object.entries(open)) add(key, { access: 'open', run })
    for (const [key, run] of Object.entries(guest)) add(key, { access: 'guest', run })
    for (const [key, run] of Object.entries(member)) add(key, { access: 'member', run })
  }
  return routes
}
