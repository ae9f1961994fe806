import { simulated } from './simulated'
import { readSystem } from './system'

export interface OutsideApps {
  /**
   * Hands an address to the phone: a web address goes to the system browser, any other to the app that knows its scheme.
   * `app` names the one that must open it: a package name on Android, a scheme ("taobao://") on iOS.
   * False when nothing has opened it.
   */
  open(address: string, app?: string): Promise<boolean>
}

export const apps: OutsideApps = __PHONE__
  ? {
      async open(address, app) {
        if (!address) return false
        const { AppLauncher } = await import('@capacitor/app-launcher')
        // An iPhone tells only about the schemes that the package lists; one that opens its own app needs no question.
        const asksFirst = app && (readSystem().osName === 'android' || /^https?:/i.test(address))
        try {
          if (asksFirst && !(await AppLauncher.canOpenUrl({ url: app })).value) return false
          return (await AppLauncher.openUrl({ url: address })).completed
        } catch {
          return false
        }
      },
    }
  : simulated<OutsideApps>('apps', () => import('./simulator/apps'))
