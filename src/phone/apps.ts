import { withPlugin } from './native'
import { simulated } from './simulated'
import simulator from './simulator/apps'
import { readSystem } from './system'

export interface OutsideApps {
  /**
   * Opens a URL outside the client: a web URL in the system browser, any other in the app registered for its scheme. `app` requires a
   * specific app: a package name on Android, a scheme ("taobao://") on iOS. Resolves with false if nothing opened the URL.
   */
  open(address: string, app?: string): Promise<boolean>
}

/** The package's own Android plugin. */
export interface OutsideAppsPlugin {
  /** Opens a URL in a specific app. */
  open(options: { address: string; app: string }): Promise<{ opened: boolean }>
  /** Opens the phone's installer. */
  install(options: { path: string }): Promise<{ opened: boolean }>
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
          // iOS can only query the schemes that the package declares. A URL with an app's own scheme needs no query.
          if (app && /^https?:/i.test(address) && !(await AppLauncher.canOpenUrl({ url: app })).value) return false
          return (await AppLauncher.openUrl({ url: address })).completed
        } catch {
          return false
        }
      },
    }
  : simulated<OutsideApps>('apps', simulator)
