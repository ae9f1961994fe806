import { simulated } from './simulated'
import simulator from './simulator/dialler'

export interface Dialler {
  /** Opens the dialler with the number; the user places the call. */
  dial(number: string): Promise<boolean>
}

export const dialler: Dialler = __PHONE__
  ? {
      async dial(number) {
        const { AppLauncher } = await import('@capacitor/app-launcher')
        return AppLauncher.openUrl({ url: `tel:${encodeURIComponent(number)}` }).then(answer => answer.completed, () => false)
      },
    }
  : simulated<Dialler>('dialler', simulator)
