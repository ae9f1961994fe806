import { simulated } from './simulated'
import { readSystem } from './system'

export interface OutsideApps {
  /**
   * Hands an address to the phone: a web address goes to the system browser, any other to the app that knows its scheme.
   * `app` names the one that must open it: a package name on Android; iOS goes by the address's own scheme.
   * False when nothing has opened it.
   */
  open(address: string, app?: string): Promise<boolean>
}

export const apps: OutsideApps = __PHONE__
  ? {
      async open(address, app) {
        if (!address) return false
        const { AppLauncher } = await import('@capacitor/app-launcher')
        try {
          if (app && readSystem().osName === 'android' && !(await AppLauncher.canOpenUrl({ url: app })).value) return false
          return (await AppLauncher.openUrl({ url: address })).completed
        } catch {
          return false
        }
      },
    }
  : simulated<OutsideApps>('apps', () => import('./simulator/apps'))
