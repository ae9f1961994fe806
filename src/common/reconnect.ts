import { onScopeDispose } from 'vue'
import { onNetworkChange } from '@/phone/network'

const steps = new Set<() => void>()
let listening = false

/** Requests what has failed to load, on all open pages. */
export const retryMissing = (): void => steps.forEach(each => each())

/** Calls `step` each time the network is back or somebody has logged in, until the calling component unmounts. */
export function onReconnect(step: () => void): void {
  if (!listening) onNetworkChange(connected => connected && retryMissing())
  listening = true
  steps.add(step)
  onScopeDispose(() => steps.delete(step), true)
}
