import type { Component } from 'vue'
import mainPackage from '@/routes/pages/pages'

/** How a page's window differs from the plain one. */
export interface PageSettings {
  /** Lives on under the tab bar until a relaunch. */
  tab?: boolean
  /** The phone's back key leaves the client from here. */
  quit?: boolean
  /** The page below shows through. */
  transparent?: boolean
  enter?: 'slide' | 'fade'
}

interface PageModule { default: Component }
type LoadPage = () => Promise<PageModule>

/** The pages of one package: route within the package -> loader, none while the page isn't built. */
export type PagePackage = ReadonlyMap<string, LoadPage | undefined>

export const entryRoute = 'pages/index/guide'
export const homeRoute = 'pages/index/index'
export const mineRoute = 'pages/mine/mine'

const plain: PageSettings = {}

const settings: Record<string, PageSettings> = {
  [entryRoute]: { quit: true, enter: 'fade' },
  [homeRoute]: { tab: true, quit: true },
  [mineRoute]: { tab: true, quit: true },
  'pages/index/popup': { transparent: true, enter: 'fade' },
}

/** The main package is there at once; the others bring their table along when first entered. */
const packages = import.meta.glob<PagePackage>(
  ['../routes/*/pages.ts', '!../routes/pages/pages.ts'], { import: 'default' },
)

/** The files are those of the package's folder, the routes all that it is meant to have. */
export function definePages(files: Record<string, () => Promise<unknown>>, routes: string): PagePackage {
  return new Map(routes.trim().split(/\s+/).map(route => [route, files[`./${route}.vue`] as LoadPage | undefined]))
}

export function pageSettings(route: string): PageSettings {
  return settings[route] ?? plain
}

/** The page behind a route; nothing when the client has no such route. */
export async function findPage(route: string): Promise<Component | undefined> {
  const slash = route.indexOf('/')
  const folder = route.slice(0, slash)
  const pages = folder === 'pages' ? mainPackage : await packages[`../routes/${folder}/pages.ts`]?.()
  const name = route.slice(slash + 1)
  if (!pages?.has(name)) return undefined
  const load = pages.get(name) ?? (() => import('@/components/PagePlaceholder.vue'))
  return (await load()).default
}
