import { withPlugin } from './native'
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

/** Android's own way to name the app; it comes with the package. */
export interface OutsideAppsPlugin {
  open(options: { address: string; app: string }): Promise<{ opened: boolean }>
}

export const apps: OutsideApps = __PHONE__
  ? {
      async open(address, app) {
        if (!address) return false
        if (app && readSystem().osName === 'android') {
          const answer = await withPlugin<OutsideAppsPlugin, { opened: boolean }>('OutsideApps', plugin => plugin.open({ address, app }))
          return answer?.opened ?? false
        }
        const { AppLauncher } = await import('@capacitor/app-launcher')
        try {
          // An iPhone tells only about the schemes that the package lists; one that opens its own app needs no question.
          if (app && /^https?:/i.test(address) && !(await AppLauncher.canOpenUrl({ url: app })).value) return false
          return (await AppLauncher.openUrl({ url: address })).completed
        } catch {
          return false
        }
      },
    }
  : simulated<OutsideApps>('apps', () => import('./simulator/apps'))
