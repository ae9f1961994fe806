import { simulated } from './simulated'

export type NetworkType = 'wifi' | 'cellular' | 'none' | 'unknown'

export interface Network {
  type(): Promise<NetworkType>
}

export const network: Network = __PHONE__
  ? {
      async type() {
        const { Network } = await import('@capacitor/network')
        return (await Network.getStatus()).connectionType
      },
    }
  : simulated<Network>('network', { type: async () => (navigator.onLine ? 'unknown' : 'none') })

/** Calls the listener whenever the connection is lost or restored. It can't be removed. */
export function onNetworkChange(listener: (connected: boolean) => void): void {
  if (__PHONE__) {
    void import('@capacitor/network').then(async ({ Network }) => {
      // Android also reports an unchanged state: at every return to the app, and whenever the signal's strength changes.
      let known: boolean | undefined
      void Network.addListener('networkStatusChange', ({ connected }) => {
        const before = known ?? true
        known = connected
        if (connected !== before) listener(connected)
      })
      const { connected } = await Network.getStatus()
      known ??= connected
    })
  } else {
    window.addEventListener('online', () => listener(true))
    window.addEventListener('offline', () => listener(false))
  }
}
