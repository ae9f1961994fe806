import { onScopeDispose } from 'vue'
import { onNetworkChange } from '@/phone/network'

const steps = new Set<() => void>()
let listening = false

/** Calls `step` each time the network is back, until the calling component unmounts. */
export function onReconnect(step: () => void): void {
  if (!listening) onNetworkChange(connected => connected && steps.forEach(each => each()))
  listening = true
  steps.add(step)
  onScopeDispose(() => steps.delete(step), true)
}
