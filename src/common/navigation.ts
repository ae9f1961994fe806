import { storage } from '@/phone/storage'
import { withQuery } from '@/stack/address'
import { homeRoute, mineRoute } from '@/stack/pages'
import { back, push, relaunch, replace, stack, switchTab } from '@/stack/stack'
import { showToast } from './feedback'
import { isLogin } from './session'

export { withQuery }

/** 1 push, 2 switch tab, 3 relaunch, 4 replace, 5 push as a web page. */
export type JumpMode = 0 | 1 | 2 | 3 | 4 | 5

const homeUrl = `/${homeRoute}`
const mineUrl = `/${mineRoute}`
export const loginUrl = '/pages/login/login'

const steps: Record<number, (address: string) => Promise<boolean>> = {
  1: push,
  2: switchTab,
  3: relaunch,
  4: replace,
  // Raw on purpose: the web page puts an address with a query of its own together again, and opens web pages only.
  5: address => push(`/pages/webview/webview?url=${address}`),
}

export function jumpTo(address: string, mode: number = 1, opened?: () => void): void {
  void steps[mode || 1]?.(address).then(taken => taken && opened?.())
}

/** Like `jumpTo`, for users who are logged in; others are sent to log in. */
export function jumpLoginTo(address: string, mode: number = 1, opened?: () => void): false | void {
  if (isLogin()) return jumpTo(address, mode, opened)
  askForLogin()
  return false
}

/** "你还未登录": after such a login the user lands on the home page, whatever an earlier demand has left behind. */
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

/** The user has left the login page as nobody. Until their next tap, no page may send them there again. */
export function turnDownLogin(): void {
  storage.remove('loginRedirect')
  turnedDown = true
  addEventListener('click', () => void (turnedDown = false), { once: true, capture: true })
}

/**
 * A page can't be shown without a login. One that asks again as soon as the user comes back from the login page
 * would never let them go: it closes instead.
 */
export function demandLogin(): void {
  if (turnedDown) return void goBack()
  storage.set('loginRedirect', stack.value.at(-1)?.path ?? homeUrl)
  void push(loginUrl)
}

/** Back to the page that demanded a login, with its query; else home. */
export function loginRedirect(): false {
  void relaunch(storage.get<string>('loginRedirect') || homeUrl)
  setTimeout(() => storage.remove('loginRedirect'), 1000)
  return false
}
