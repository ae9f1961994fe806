import { simulated } from './simulated'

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

/** Android's back key. In a browser its back button does the same through the history. */
export function onBackKey(listener: () => void): void {
  if (__PHONE__) void import('@capacitor/app').then(({ App }) => App.addListener('backButton', listener))
}

/** Tells when the app comes to the foreground (true) and when it leaves it (false). */
export function onForegroundChange(listener: (foreground: boolean) => void): void {
  if (__PHONE__) {
    void import('@capacitor/app').then(({ App }) => {
      void App.addListener('resume', () => listener(true))
      void App.addListener('pause', () => listener(false))
    })
  } else {
    document.addEventListener('visibilitychange', () => listener(!document.hidden))
  }
}
