import { simulated } from './simulated'
import { readSystem } from './system'

export interface Runtime {
  /** Exits the app. iOS doesn't allow that. */
  quit(): Promise<void>
  restart(): Promise<void>
}

export const app: Runtime = __PHONE__
  ? {
      async quit() {
        const { App } = await import('@capacitor/app')
        await App.exitApp().catch(() => undefined)
      },
      async restart() {
        window.location.reload()
      },
    }
  : simulated<Runtime>('app', () => import('./simulator/app'))

/** The launch screen stays until the client has something to show. */
export function closeLaunchScreen(): void {
  if (__PHONE__) void import('@capacitor/splash-screen').then(({ SplashScreen }) => SplashScreen.hide())
}

/** iOS has no back key: a swipe from the left edge goes back. */
export function onBackSwipe(listener: () => void): void {
  if (!__PHONE__ || readSystem().osName !== 'ios') return
  // The coordinates instead of the `Touch`: Safari updates that object as the finger moves.
  let from: { x: number; y: number } | undefined
  document.addEventListener('touchstart', ({ touches: [touch, second] }) => {
    from = touch && !second && touch.clientX < 20 ? { x: touch.clientX, y: touch.clientY } : undefined
  }, { passive: true })
  document.addEventListener('touchend', ({ changedTouches: [to] }) => {
    if (from && to && to.clientX - from.x > Math.max(60, 2 * Math.abs(to.clientY - from.y))) listener()
    from = undefined
  }, { passive: true })
}

/**
 * Keeps the focused field in view when the keyboard opens and the client shrinks, and when the keyboard's arrows lead to another field.
 * Android does this by itself.
 */
export function keepFieldInView(): void {
  if (!__PHONE__ || readSystem().osName !== 'ios') return
  function scroll() {
    const field = document.activeElement
    if (field?.matches('input, textarea')) field.scrollIntoView({ block: 'nearest' })
  }
  addEventListener('resize', scroll)
  // One frame later, as WebKit first scrolls by itself, which can leave the field under a bar. Only from one field to the next: a search
  // page focuses its field while it slides in, and scrolling would disturb the slide.
  addEventListener('focusin', ({ relatedTarget }) => void (relatedTarget && requestAnimationFrame(scroll)))
}

/** Android's back key. In a browser, the back button does the same through the history. */
export function onBackKey(listener: () => void): void {
  if (__PHONE__) void import('@capacitor/app').then(({ App }) => App.addListener('backButton', listener))
}

/** Android only: pending from when the app is paused until its window has the focus again. */
let refocused: Promise<unknown> | undefined

/**
 * Waits for the window focus, which Android returns some time after the app has resumed. `MainActivity` reports it as "windowFocus",
 * because the web view's focus events don't follow the window. A pause doesn't always lose the focus, so the wait times out after two
 * seconds.
 */
export const whenFocused = () => refocused && Promise.race([refocused, new Promise(resolve => setTimeout(resolve, 2000))])

/** Calls the listener when the app enters (true) or leaves (false) the foreground. */
export function onForegroundChange(listener: (foreground: boolean) => void): void {
  if (__PHONE__) {
    void import('@capacitor/app').then(({ App }) => {
      void App.addListener('resume', () => listener(true))
      void App.addListener('pause', () => {
        if (readSystem().osName === 'android') {
          refocused ??= new Promise(resolve => addEventListener('windowFocus', resolve, { once: true })).then(() => (refocused = undefined))
        }
        listener(false)
      })
    })
  } else {
    document.addEventListener('visibilitychange', () => listener(!document.hidden))
  }
}
