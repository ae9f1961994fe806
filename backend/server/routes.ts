/*
 * Builds the table that maps a URL path to its handler and required access level. The catalogue is
 * read first, so that each path has a route even if no service implements it; the handlers of the
 * built-in services and the verticals are then attached to these routes.
 */
import { readdirSync } from 'node:fs'
import { endpointCatalogue, type EndpointKey } from '../../src/api/endpoints'
import { services } from '../services'
import type { Call, GuestCall, MemberCall, Service } from './call'

export type Handler =
  | { access: 'open'; run: (call: Call) => unknown }
  | { access: 'guest'; run: (call: GuestCall) => unknown }
  | { access: 'member'; run: (call: MemberCall) => unknown }

export interface Route {
  /** All endpoint keys that share this path. Requests are logged under `key`, the one that has the handler. */
  keys: EndpointKey[]
  key: EndpointKey
  handler?: Handler
}

/** Loads the services that each folder in `verticals/` exports. */
async function findVerticals(): Promise<Service[]> {
  const names = readdirSync(new URL('../verticals', import.meta.url))
  const found = await Promise.all(names.map(name => import(`../verticals/${name}/index.ts`) as Promise<{ default: Service | Service[] }>))
  return found.flatMap(vertical => vertical.default)
}

export async function buildRoutes(): Promise<Map<string, Route>> {
  const routes = new Map<string, Route>()
  for (const [key, address] of Object.entries(endpointCatalogue) as [EndpointKey, string][]) {
    // The query isn't part of the map key, so addresses that differ only after "?" share one route
    // and collect their keys there.
    const path = address.split('?')[0]!
    const route = routes.get(path)
    if (route) route.keys.push(key)
    else routes.set(path, { keys: [key], key })
  }
  const add = (key: string, handler: Handler) => {
    const path = endpointCatalogue[key as EndpointKey].split('?')[0]!
    const route = routes.get(path)!
    // A path can have one handler. A second one stops the build instead of silently replacing the
    // first.
    if (route.handler) {
      throw new Error(`${key} is another name of ${route.key}: both mean ${path}. Let the function under ${route.key} answer both, and delete the other one.`)
    }
    // Until here `key` was the first catalogue key of the path, which need not be the one that is
    // implemented.
    route.key = key as EndpointKey
    route.handler = handler
  }
  for (const { open = {}, guest = {}, member = {} } of [...services, ...await findVerticals()]) {
    for (const [key, run] of Object.entries(open)) add(key, { access: 'open', run })
    for (const [key, run] of Object.entries(guest)) add(key, { access: 'guest', run })
    for (const [key, run] of Object.entries(member)) add(key, { access: 'member', run })
  }
  return routes
}
