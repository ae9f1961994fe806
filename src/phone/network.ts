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
  : simulated<Network>('network', () => ({
      type: async () => (navigator.onLine ? 'unknown' : 'none'),
    }))

/** Tells of every loss and return of the connection, for as long as the client runs. */
export function onNetworkChange(listener: (connected: boolean) => void): void {
  if (__PHONE__) {
    void import('@capacitor/network').then(({ Network }) =>
      Network.addListener('networkStatusChange', status => listener(status.connected)))
  } else {
    window.addEventListener('online', () => listener(true))
    window.addEventListener('offline', () => listener(false))
  }
}
