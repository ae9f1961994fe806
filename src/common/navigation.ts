import { toLogin, type Rejection } from '@/api/session'
import { storage } from '@/phone/storage'
import { withQuery } from '@/stack/address'
import { homeRoute, mineRoute } from '@/stack/pages'
import { onPageShow, type Page } from '@/stack/page'
import { back, backTo, push, relaunch, renewPages, replace, stack, switchTab, toBackground, topPage, whenArrived } from '@/stack/stack'
import { showToast } from './feedback'
import { retryMissing } from './reconnect'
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

/** Shows "你还未登录" and opens the login page, which returns here. */
export function askForLogin(): void {
  if (isLoggingIn()) return
  showToast('你还未登录')
  const page = stack.value.at(-1)
  setTimeout(() => {
    if (stack.value.at(-1) === page) void demandLogin()
  }, 1000)
}

/** Runs when the page shows again after a guest has logged in: what it has loaded was meant for a guest. */
export function onReturnFromLogin(hook: () => void): void {
  let guest = !isLogin()
  onPageShow(() => {
    if (guest && isLogin()) hook()
    guest = !isLogin()
  })
}

export function jumpLink(address: string): void {
  void (address === homeUrl || address === mineUrl ? switchTab(address) : push(address))
}

export function goBack(): false {
  void (stack.value.length < 2 ? switchTab(homeUrl) : back())
  return false
}

const isLoginPage = ({ route }: Page) => route.startsWith('pages/login/')

/** The user has left the login page without logging in. No page may send them there again until their next tap. */
let turnedDown = false
/** The login page is about to open. */
let demanding = false
/** The page that has demanded the last login. */
let demander: Page | undefined

/** Whether the user is logging in. The session is the login's then: a page below whose request is refused must not replace it. */
const isLoggingIn = () => demanding || !isLogin() && stack.value.some(isLoginPage)

/** The page that a request is sent for, and whether the user has touched it before. */
interface Sender {
  page?: Page
  touched?: boolean
}
export function senderNow(): Sender {
  const page = topPage()
  return { page, touched: page?.touched }
}

/** Whether a page whose request was refused may renew the session. A guest who has left the page needs no login. */
export const mayRenewSession = ({ mode, sender, guest = !isLogin() }: Rejection): boolean =>
  !isLoggingIn() && (mode !== 2 || !turnedDown && !(guest && (sender as Sender | undefined)?.page?.closed))

export function turnDownLogin(): void {
  storage.remove('loginRedirect')
  turnedDown = true
  addEventListener('click', () => void (turnedDown = false), { once: true, capture: true })
  void whenArrived().then(() => topPage()?.barred && goBack()) // There was no page below it.
}

/**
 * Opens the login page above the one on top, to which the login returns. If a request of that page was refused, it has nothing to show to a
 * guest: the two close together, unless the user had touched it before that request, or has typed on it.
 */
export async function demandLogin(sender?: unknown): Promise<void> {
  const { page: refused, touched } = (sender || {}) as Sender
  demanding = true
  await whenArrived() // At launch a response can arrive before the first page is open.
  const page = topPage()!
  if (!isLoginPage(page) && !refused?.closed) {
    demander = page
    storage.set('loginRedirect', stack.value.findLast(({ settings }) => !settings.transparent)?.path ?? homeUrl)
    // One that has stayed open below a login, as a member's does, isn't closed by a later one.
    const mayClose = page === refused && page.barred !== false && !page.settings.quit && !touched
    page.barred = await push(loginUrl) && mayClose && !page.typed
  }
  demanding = false
}

/** The login page that has requested anew what it lacked. */
let restarted: Page | undefined

/** The backend has ended the session of a login under way: leads back to its first page, with a new session. */
export async function restartLogin(): Promise<void> {
  const first = stack.value.findIndex(isLoginPage)
  if (first < 0) return // The user has left it.
  toLogin(2, senderNow())
  showToast('登录已失效，请重新登录')
  await back(stack.value.length - 1 - first)
  if (topPage()?.path !== loginUrl) await replace(loginUrl)
  if (topPage() === restarted) return // The new session was refused, too: the user decides when to try again.
  restarted = topPage()
  retryMissing()
}

/**
 * After a login, goes back to the page that has demanded it, which is as the user left it, and loads what it lacks. If the phone has ended
 * the client meanwhile, that page opens anew. A login that no page has demanded ends at the home page; one that the user has left, where
 * they are. If the last user was somebody else (`isOther`), all of their pages close.
 */
export async function loginRedirect(isOther: boolean): Promise<void> {
  const address = storage.get<string>('loginRedirect')
  storage.remove('loginRedirect')
  if (isOther) toBackground() // Until the home page is open, the one on top must load nothing for the new user.
  if (!isOther && !stack.value.some(isLoginPage)) renewPages()
  else if (!address || !demander || !await backTo(demander)) return void relaunch(address || homeUrl, Boolean(address))
  retryMissing(page => !page.touched) // The backend may have answered the rest for a guest.
}
