import type { Component } from 'vue'

/** Per-route options for how a page is presented. */
export interface PageSettings {
  /** A tab page: it stays alive until a relaunch. */
  tab?: boolean
  /** The back key exits the app on this page. */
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

/** Sets the route resolver at start-up, so that the stack doesn't import any pages. */
export const showPagesOf = (next: FindPage) => void (find = next)

/** Loads the page of a route; undefined for an unknown route. */
export const findPage: FindPage = route => find(route)
