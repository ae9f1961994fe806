import { onScopeDispose } from 'vue'
import { onNetworkChange } from '@/phone/network'

const steps = new Set<() => void>()
let listening = false

/** Each time the network is back, for as long as the calling component lives. */
export function onReconnect(step: () => void): void {
  if (!listening) onNetworkChange(connected => connected && steps.forEach(each => each()))
  listening = true
  steps.add(step)
  onScopeDispose(() => steps.delete(step), true)
}
