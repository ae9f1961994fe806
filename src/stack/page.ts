import {
  inject, onBeforeMount, onMounted, onScopeDispose, shallowRef, type Component, type InjectionKey, type ShallowRef, type VNode,
} from 'vue'
import { PageQuery, parseAddress, type PageAddress } from './address'
import { pageSettings, type PageSettings } from './pages'
import type { Question } from './question'

/** A page's lifecycle events. Load and unload fire once; show and hide each time the page becomes visible or hidden. */
interface PageHooks {
  show: () => void
  hide: () => void
  unload: () => void
  scroll: (top: number) => void
  reachBottom: () => void
  pullDown: () => unknown
  foreground: () => void
  back: () => boolean | void
}

/** An open page. The same route can be open several times, each with its own state. */
export interface Page extends PageAddress {
  id: number
  /** Opened by a link from outside the client, which anybody may have written. */
  outside: boolean
  /** The query if the client itself opened the page, else empty: for sums, results and texts that the page shows as facts. */
  told: PageQuery
  component: Component
  settings: PageSettings
  /** The last title of its navigation bar, kept for the failing state of a page that can't be rendered. */
  title?: string
  /** True while it is on top of the stack and the client is in the foreground. */
  shown: boolean
  /** True while it is on top but the client is in the background. */
  asleep?: boolean
  /** True if it reloads when it shows next: its 'foreground' hooks run then. */
  stale?: boolean
  /** True while a login page covers it that the backend has demanded of a guest: without the login it has nothing to show. */
  barred?: boolean
  /** The user has tapped on it: what they may have entered there must not be replaced. */
  touched?: boolean
  /** The user has typed on it. */
  typed?: boolean
  /** True once it is closed, even if it is still sliding out. */
  closed?: boolean
  /** False while other pages cover it completely. */
  drawn: ShallowRef<boolean>
  /** Whether its navigation bar has white text, on a dark header: then so has the status bar. */
  lightBar: ShallowRef<boolean>
  /** Its root element and its scroll container, once rendered. */
  element?: HTMLElement
  scroller?: HTMLElement
  /**
   * Where its sheets and dialogs are teleported to. A sticky, transformed or contained ancestor would trap them, and on iOS
   * a scrolling one clips them.
   */
  popups?: HTMLElement
  hooks: { [Name in keyof PageHooks]?: Set<PageHooks[Name]> }
  /** Functions that other code may call by name, e.g. the home page's reload. */
  exposed: Record<string, (...args: never[]) => unknown>
  /** Checks for invisible work in progress on this page, such as a payment in another app. */
  underWay?: (() => boolean)[]
  /** Its queue of confirm dialogs; the first one is shown. */
  questions: ShallowRef<readonly Question[]>
  /** A full-screen view without a route that covers the page, such as the place picker. */
  layer: ShallowRef<VNode | undefined>
}

let lastId = 0

export function createPage(path: string, component: Component, outside: boolean): Page {
  const address = parseAddress(path)
  return {
    ...address,
    id: ++lastId,
    outside,
    told: outside ? new PageQuery('') : address.query,
    component,
    settings: pageSettings(address.route),
    shown: false,
    drawn: shallowRef(true),
    lightBar: shallowRef(false),
    hooks: {},
    exposed: {},
    questions: shallowRef([]),
    layer: shallowRef(),
  }
}

/** Calls every listener. One that throws must not block the others or the navigation. */
export function callHooks<Name extends keyof PageHooks>(
  page: Page, name: Name, ...args: Parameters<PageHooks[Name]>
): unknown[] {
  return [...(page.hooks[name] ?? [])].map(hook => {
    try {
      return (hook as (...args: unknown[]) => unknown)(...args)
    } catch (error) {
      console.error(error)
    }
  })
}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** The page that contains the calling component. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('Only components on a page have one')
  return page
}

/** Returns a function that removes the hook. */
export function addHook<Name extends keyof PageHooks>(page: Page, name: Name, hook: PageHooks[Name]): () => void {
  const hooks = (page.hooks[name] ??= new Set() as never) as Set<PageHooks[Name]>
  hooks.add(hook)
  return () => void hooks.delete(hook)
}

function listen<Name extends keyof PageHooks>(name: Name, hook: PageHooks[Name]): Page {
  const page = usePage()
  onScopeDispose(addHook(page, name, hook))
  return page
}

/** Runs once, before the first render. */
export function onPageLoad(hook: (query: PageQuery) => void) {
  const page = usePage()
  onBeforeMount(() => hook(page.query))
}

/** Runs each time the page comes to the top, and on mount if the page is already shown. */
export function onPageShow(hook: () => void) {
  const page = listen('show', hook)
  onMounted(() => {
    if (page.shown) hook()
  })
}

/** Runs each time another page covers it or the client goes to the background. Closing a page only fires unload. */
export const onPageHide = (hook: () => void) => void listen('hide', hook)

/** When the page is closed, before it slides out. */
export const onPageUnload = (hook: () => void) => void listen('unload', hook)

export const onPageScroll = (hook: (top: number) => void) => void listen('scroll', hook)

export const onReachBottom = (hook: () => void) => void listen('reachBottom', hook)

/** The refresh indicator stays until the hook's result has settled (a call's `ended`, for example). */
export const onPullDown = (hook: () => unknown) => void listen('pullDown', hook)

/** Runs after the show hooks when the client returns from the background, or `renewPages` was called: reload what the page shows. */
export const onForeground = (hook: () => void) => void listen('foreground', hook)

/**
 * Runs before going back by the phone's key, gesture or button; return true to keep the page open. Listeners run newest first and stop at
 * the first true, so that one press closes one pop-up.
 */
export const onPageBack = (hook: () => boolean | void) => void listen('back', hook)

/**
 * A timer for delayed navigation. A step runs only while its page is on top; one that is due in the background runs on return. With
 * `waits`, a step that is due while the page is covered runs when it shows again: for pages that stay locked until they leave.
 */
export function usePageTimer({ waits = false } = {}): (ms: number, step: () => void) => void {
  const page = usePage()
  const due: (() => void)[] = []
  const runDue = () => due.splice(0).forEach(step => step())
  onForeground(runDue)
  if (waits) onPageShow(runDue)
  return (ms, step) => void setTimeout(() => {
    if (page.shown) step()
    else if (page.asleep || waits) due.push(step)
  }, ms)
}
