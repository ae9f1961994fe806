import { nextTick, shallowReactive, shallowRef } from 'vue'
import { setting } from '@/config/setting'
import { parseAddress } from './address'
import { hideLoading, showLoading, toast } from './feedback'
import { findPage, homeRoute, pageSettings } from './pages'
import { callHooks, createPage, type Page } from './page'
import { slide, type Motion } from './slide'

/** The navigation stack, top page last. */
export const stack = shallowRef<readonly Page[]>([])

/** All mounted pages in the order of opening: the stack, inactive tab pages, and pages that are sliding out. */
export const livingPages = shallowReactive<Page[]>([])

export const topPage = (): Page | undefined => stack.value.at(-1)

/** Called on every change, before the new page shows. Keeps the browser's history in sync. */
export type StackWatcher = (now: readonly Page[], before: readonly Page[]) => void
let watcher: StackWatcher = () => {}
export const watchStack = (next: StackWatcher) => void (watcher = next)

const tabPages = () => livingPages.filter(page => page.settings.tab)

/** Navigation steps run one after another, so that two quick ones cannot interleave. */
let queue: Promise<unknown> = Promise.resolve()
function enqueue<T>(step: () => Promise<T>): Promise<T> {
  const result = queue.then(step)
  queue = result.catch(error => console.error(error))
  return result
}

/** Resolves once the navigation steps queued so far have finished. */
export const whenArrived = () => queue.then(() => undefined)

/** Resolves once no page is sliding. */
let sliding: Promise<void> = Promise.resolve()
export const whenStill = () => sliding

async function change(next: readonly Page[], motion: Motion, closed: readonly Page[]) {
  const before = stack.value
  const [old, top] = [before.at(-1), next.at(-1)]
  if (old && old !== top && !closed.includes(old)) hidePage(old)
  for (const page of closed) {
    page.shown = false
    page.closed = true
    callHooks(page, 'unload')
  }
  if (top && !livingPages.includes(top)) livingPages.push(top)
  next.forEach(page => (page.drawn.value = page.drawn.value || page === top || page === next.at(-2)))
  stack.value = next
  watcher(next, before)
  await nextTick()
  if (top !== old) showTop()
  const done = slide(motion, top, old).then(() => {
    for (const page of closed) {
      const at = livingPages.indexOf(page)
      if (at >= 0) livingPages.splice(at, 1)
    }
    if (sliding === done) coverPages()
    // Code that waits for the end of the slide runs in a separate task.
    return new Promise<void>(resolve => setTimeout(resolve))
  })
  sliding = done
}

/** Stops rendering the pages under an opaque page. */
function coverPages() {
  let visible = true
  for (const page of [...stack.value].reverse()) {
    page.drawn.value = visible
    visible &&= Boolean(page.settings.transparent)
  }
  for (const page of livingPages) if (!stack.value.includes(page)) page.drawn.value = false
}

function showTop() {
  const page = topPage()
  if (!page || page.shown) return
  page.shown = true
  callHooks(page, 'show')
  if (!page.stale) return
  page.stale = false
  callHooks(page, 'foreground')
}

/**
 * Every page reloads what it shows, as after a return from the background: the top one now, the others when they show again. For a change
 * that the backend confirms when the page that asked for it no longer shows.
 */
export function renewPages(): void {
  livingPages.forEach(page => (page.stale = true))
  const page = topPage()
  if (!page?.shown) return
  page.shown = false
  showTop()
}

/** `renewPages` unless `page`, which asked for the change, shows it itself. */
export const renewAfter = (page: Page): void => void (page.shown || renewPages())

function hidePage(page: Page) {
  if (!page.shown) return
  page.shown = false
  callHooks(page, 'hide')
}

/** Hides the top page when the client goes to the background; `toForeground` shows it again. */
export function toBackground() {
  const page = topPage()
  if (!page) return
  hidePage(page)
  page.asleep = true
}

export function toForeground() {
  const page = topPage()
  if (!page || page.shown) return
  page.asleep = false
  page.stale = true
  showTop()
}

/** How long, in ms, the other pages wait for a page's file. Its download goes on, for the next attempt. */
const fileTimeout = Number(setting('FILE_TIMEOUT', '15000'))

/** Without a page on the screen there is nothing else to do but wait. */
const waitFor = <File>(file: Promise<File>): Promise<File> => (stack.value.length
  ? Promise.race([file, new Promise<never>((_, reject) => setTimeout(reject, fileTimeout, new Error('The page\'s file hangs')))])
  : file)

async function load(path: string, outside = false): Promise<Page | undefined> {
  let waited = false
  const patience = setTimeout(() => {
    waited = true
    showLoading()
  }, 100)
  try {
    const component = await waitFor(findPage(parseAddress(path).route))
    if (!component) console.error(`No page at ${path}`)
    return component && createPage(path, component, outside)
  } catch (error) {
    console.error(error)
    toast('网络状态不好~', { duration: 1500 })
  } finally {
    clearTimeout(patience)
    if (waited) hideLoading()
  }
}

/** Pushes in progress, by path: a second tap on the same link must not open the page twice. */
const opening = new Map<string, Promise<boolean>>()

/** Like the other navigation steps, resolves with whether the navigation happened. `outside` marks a link from outside the client. */
export function push(path: string, outside?: boolean): Promise<boolean> {
  if (pageSettings(parseAddress(path).route).tab) return switchTab(path)
  const running = opening.get(path)
  if (running) return running
  const step = enqueue(async () => {
    const page = await load(path, outside)
    if (page) await change([...stack.value, page], page.settings.enter ?? 'slide', [])
    return Boolean(page)
  })
  opening.set(path, step)
  void step.finally(() => whenStill().then(() => opening.delete(path)))
  return step
}

export function replace(path: string, outside?: boolean): Promise<boolean> {
  if (pageSettings(parseAddress(path).route).tab) return switchTab(path)
  return enqueue(async () => {
    const page = await load(path, outside)
    if (page) await change([...stack.value.slice(0, -1), page], 'none', closing(stack.value.slice(-1)))
    return Boolean(page)
  })
}

/** Closes every page, the tab pages too. */
export function relaunch(path: string, outside?: boolean): Promise<boolean> {
  return enqueue(async () => {
    const page = await load(path, outside)
    if (page) await change([page], page.settings.enter === 'fade' ? 'fade' : 'none', [...livingPages])
    return Boolean(page)
  })
}

/** Closes all pages except the tab pages, which keep their state. */
export function switchTab(path: string): Promise<boolean> {
  const { route } = parseAddress(path)
  return enqueue(async () => {
    if (!pageSettings(route).tab) return false
    const page = tabPages().find(tab => tab.route === route) ?? await load(path)
    if (page && topPage() !== page) await change([page], 'none', closing(stack.value))
    return Boolean(page)
  })
}

const closing = (pages: readonly Page[]) => pages.filter(page => !page.settings.tab)

/** A page that requires a login closes together with the login page above it. */
export function back(steps = 1): Promise<boolean> {
  return enqueue(async () => {
    let left = Math.max(1, stack.value.length - steps)
    while (left > 1 && stack.value[left - 1]!.barred) left--
    return keep(left)
  })
}

/** Goes back to an open page after a change that concerns every page: each reloads what it shows, this one now. */
export function backTo(page: Page): Promise<boolean> {
  return enqueue(async () => {
    livingPages.forEach(each => (each.stale = true))
    page.barred = false
    return keep(stack.value.indexOf(page) + 1)
  })
}

/** Closes the pages above the first `left`. */
async function keep(left: number): Promise<boolean> {
  const rest = stack.value.slice(0, left)
  if (!left || rest.length === stack.value.length) return false
  await change(rest, topPage()!.settings.transparent ? 'uncover' : 'back', stack.value.slice(left))
  return true
}

/** Handles the phone's back key. Resolves with false if the app should exit. */
export async function backKey(): Promise<boolean> {
  const page = topPage()
  if (page && [...(page.hooks.back ?? [])].reverse().some(stays => stays() === true)) return true
  if (!page || page.settings.quit) return false
  return await back() || switchTab(homeRoute)
}
