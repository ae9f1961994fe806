import type { OutsideApps } from '../apps'
import { simulatedPhone } from '../simulated'

const schemeOf = (address: string) => /^([a-z][\w+.-]*):/i.exec(address)?.[1]?.toLowerCase() ?? ''

/** Opens a new tab that has no access to the client's window. */
function openWindow(address: string): boolean {
  const opened = window.open('', '_blank')
  if (!opened) return false
  opened.opener = null
  opened.location.href = address
  return true
}

export default {
  async open(address, app) {
    const phone = simulatedPhone()
    const scheme = schemeOf(address)
    const isWeb = /^https?$/.test(scheme)
    const named = phone.system === 'android' || isWeb ? app : undefined
    if (!named && isWeb) return openWindow(address)
    const bare = (name: string) => name.replace(/:.*/, '').toLowerCase()
    const needed = bare(named ?? scheme)
    if (!scheme || !phone.apps.map(bare).includes(needed)) return false
    return (await import('./outsideApp')).open(needed, address)
  },
} satisfies OutsideApps
