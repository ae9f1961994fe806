import type { Component } from 'vue'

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

/** The pages of one package: route within the package -> loader. */
export type PagePackage = ReadonlyMap<string, LoadPage>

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

/** Pairs a package's routes with the files of its folder. Only a listed route can be opened; a test checks that each has its file. */
export function definePages(files: Record<string, () => Promise<unknown>>, routes: string): PagePackage {
  return new Map(routes.trim().split(/\s+/).map(route => [route, files[`./${route}.vue`] as LoadPage]))
}

export function pageSettings(route: string): PageSettings {
  return settings[route] ?? plain
}

type FindPage = (route: string) => Promise<Component | undefined>
let find: FindPage

/** What finds the client's pages is handed over at its start: the stack shows them, and knows none. */
export const showPagesOf = (next: FindPage) => void (find = next)

/** The page behind a route; nothing when the client has no such route. */
export const findPage: FindPage = route => find(route)
