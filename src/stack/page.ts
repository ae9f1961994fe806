import {
  inject, onBeforeMount, onMounted, onScopeDispose, shallowRef, type Component, type InjectionKey, type ShallowRef, type VNode,
} from 'vue'
import { parseAddress, type PageAddress, type PageQuery } from './address'
import { pageSettings, type PageSettings } from './pages'
import type { Question } from './question'

/** What a page can listen to; load and unload happen once, show and hide each time it comes and goes. */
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

/** One opened page. The same route can be open several times, each with a state of its own. */
export interface Page extends PageAddress {
  id: number
  component: Component
  settings: PageSettings
  /** The last title of its bar, kept for the failing state of a page that can't be rendered. */
  title?: string
  /** On top of the stack, the client in the foreground. */
  shown: boolean
  /** On top, but the client is in the background. */
  asleep?: boolean
  /** For good; it may still be sliding out. */
  closed?: boolean
  /** False while other pages cover it completely. */
  drawn: ShallowRef<boolean>
  /** Its box in the document and the part of it that scrolls, once drawn. */
  element?: HTMLElement
  scroller?: HTMLElement
  /**
   * Where its sheets and dialogs are teleported to. A sticky, transformed or contained ancestor would trap them, and on iOS
   * a scrolling one clips them.
   */
  popups?: HTMLElement
  hooks: { [Name in keyof PageHooks]?: Set<PageHooks[Name]> }
  /** What a page offers to others by name, e.g. the home page its reload. */
  exposed: Record<string, (...args: never[]) => unknown>
  /** Tell whether something is under way on it that doesn't show, such as a payment in another app. */
  underWay?: (() => boolean)[]
  /** What it asks its user; the first one shows. */
  questions: ShallowRef<readonly Question[]>
  /** A full-screen view without a route that covers the page, such as the place picker. */
  layer: ShallowRef<VNode | undefined>
}

let lastId = 0

export function createPage(path: string, component: Component): Page {
  const address = parseAddress(path)
  return {
    ...address,
    id: ++lastId,
    component,
    settings: pageSettings(address.route),
    shown: false,
    drawn: shallowRef(true),
    hooks: {},
    exposed: {},
    questions: shallowRef([]),
    layer: shallowRef(),
  }
}

/** Calls every listener; one that fails must not keep the others, or the next page, from their turn. */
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

/** The page that the calling component stands on. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('Only components on a page have one')
  return page
}

/** Answers how to stop listening. */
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

/** Once, before the first drawing. */
export function onPageLoad(hook: (query: PageQuery) => void) {
  const page = usePage()
  onBeforeMount(() => hook(page.query))
}

/** Each time the page comes to the top; for a component that arrives later, at its arrival too. */
export function onPageShow(hook: () => void) {
  const page = listen('show', hook)
  onMounted(() => {
    if (page.shown) hook()
  })
}

/** Each time another page covers it or the client goes to the background. A closed page only unloads. */
export const onPageHide = (hook: () => void) => void listen('hide', hook)

/** When the page is closed, before it slides out. */
export const onPageUnload = (hook: () => void) => void listen('unload', hook)

export const onPageScroll = (hook: (top: number) => void) => void listen('scroll', hook)

export const onReachBottom = (hook: () => void) => void listen('reachBottom', hook)

/** The sign of refreshing stays until what the hook returns has settled (a call's `ended`, for example). */
export const onPullDown = (hook: () => unknown) => void listen('pullDown', hook)

/** When the client returns from the background with this page on top, after the page's show. */
export const onForeground = (hook: () => void) => void listen('foreground', hook)

/**
 * Before going back by key, gesture or button of the phone; true keeps the page open. The newest listener is
 * asked first, and nobody after one that has answered true: one press closes one pop-up.
 */
export const onPageBack = (hook: () => boolean | void) => void listen('back', hook)

/**
 * A timer for steps that lead away: it acts only while its page is on top, and after a time in the background on return.
 * With `waits`, a step that is due while the page is covered runs when it shows again: for pages that stay locked until they leave.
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
