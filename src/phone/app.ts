import { simulated } from './simulated'
import { readSystem } from './system'

export interface Runtime {
  /** Leaves the app. An iPhone doesn't let an app do that. */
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

/** The launch screen stands until the client has something to show. */
export function closeLaunchScreen(): void {
  if (__PHONE__) void import('@capacitor/splash-screen').then(({ SplashScreen }) => SplashScreen.hide())
}

/** An iPhone has no back key: a finger that comes in from the left edge goes back. */
export function onBackSwipe(listener: () => void): void {
  if (!__PHONE__ || readSystem().osName !== 'ios') return
  let from: Touch | undefined
  document.addEventListener('touchstart', ({ touches }) => {
    from = touches.length === 1 && touches[0]!.clientX < 20 ? touches[0] : undefined
  }, { passive: true })
  document.addEventListener('touchend', ({ changedTouches: [to] }) => {
    if (from && to && to.clientX - from.clientX > Math.max(60, 2 * Math.abs(to.clientY - from.clientY))) listener()
    from = undefined
  }, { passive: true })
}

/** Android's back key. In a browser its back button does the same through the history. */
export function onBackKey(listener: () => void): void {
  if (__PHONE__) void import('@capacitor/app').then(({ App }) => App.addListener('backButton', listener))
}

/** Pending from the time Android's app leaves the foreground until its window has the focus again. */
let refocused: Promise<unknown> | undefined

/**
 * Android's window gets the focus some time after the app has resumed. `MainActivity` reports it as "windowFocus": the web view's
 * own focus events don't follow the window. A pause doesn't always cost the focus, so the wait ends after two seconds.
 */
export const whenFocused = () => refocused && Promise.race([refocused, new Promise(resolve => setTimeout(resolve, 2000))])

/** Tells when the app comes to the foreground (true) and when it leaves it (false). */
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
