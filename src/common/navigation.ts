import { storage } from '@/phone/storage'
import { withQuery } from '@/stack/address'
import { homeRoute, mineRoute } from '@/stack/pages'
import { back, push, relaunch, replace, stack, switchTab } from '@/stack/stack'
import { showToast } from './feedback'
import { isLogin } from './session'

export { withQuery }

const homeUrl = `/${homeRoute}`
const mineUrl = `/${mineRoute}`
export const loginUrl = '/pages/login/login'

const steps: Record<number, (address: string) => Promise<boolean>> = {
  1: push,
  2: switchTab,
  3: relaunch,
  4: replace,
  // A web page. Deliberately not encoded: the web view page reassembles a URL that has its own query, and only opens http(s) URLs.
  5: address => push(`/pages/webview/webview?url=${address}`),
}

export function jumpTo(address: string, mode: number = 1, opened?: () => void): void {
  void steps[mode || 1]?.(address).then(taken => taken && opened?.())
}

/**
 * Call it before a request whose response opens something. The returned function tells whether the user is still on the same page: what
 * arrives late must not open over another one.
 */
export function rememberPage(): () => boolean {
  const page = stack.value.at(-1)
  return () => stack.value.at(-1) === page
}

/** Like `jumpTo`, but sends guests to the login page. */
export function jumpLoginTo(address: string, mode: number = 1, opened?: () => void): false | void {
  if (isLogin()) return jumpTo(address, mode, opened)
  askForLogin()
  return false
}

/** Shows "你还未登录" and opens the login page. Clears any earlier redirect, so that this login ends on the home page. */
export function askForLogin(): void {
  storage.remove('loginRedirect')
  showToast('你还未登录')
  const page = stack.value.at(-1)
  setTimeout(() => {
    if (stack.value.at(-1) === page) void push(loginUrl)
  }, 1000)
}

export function jumpLink(address: string): void {
  void (address === homeUrl || address === mineUrl ? switchTab(address) : push(address))
}

export function goBack(): false {
  void (stack.value.length < 2 ? switchTab(homeUrl) : back())
  return false
}

let turnedDown = false

/** The user has left the login page without logging in. No page may send them there again until their next tap. */
export function turnDownLogin(): void {
  storage.remove('loginRedirect')
  turnedDown = true
  addEventListener('click', () => void (turnedDown = false), { once: true, capture: true })
}

/**
 * Opens the login page for a page that requires a login. If the user has just declined to log in, closes that page instead: otherwise they
 * would be stuck in a loop.
 */
export function demandLogin(): void {
  if (turnedDown) return void goBack()
  storage.set('loginRedirect', stack.value.at(-1)?.path ?? homeUrl)
  void push(loginUrl)
}

/** After a login, relaunches at the page that required it (with its query), or at the home page. */
export function loginRedirect(): false {
  const address = storage.get<string>('loginRedirect') || homeUrl
  const openedByClient = stack.value.some(page => page.path === address && !page.outside)
  void relaunch(address, !openedByClient)
  setTimeout(() => storage.remove('loginRedirect'), 1000)
  return false
}
