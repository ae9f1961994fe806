import type { OutsideApps } from '../apps'
import { simulatedPhone } from '../simulated'
import { ask } from './panel'

const schemeOf = (address: string) => /^([a-z][\w+.-]*):/i.exec(address)?.[1]?.toLowerCase() ?? ''

/** A page of its own, which can't reach back into the client. */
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
    const byName = phone.system === 'android' ? app : undefined
    if (!byName && /^https?$/.test(scheme)) return openWindow(address)
    const installed = phone.apps.map(name => name.replace(/:.*/, '').toLowerCase())
    if (!scheme || !installed.includes(byName?.toLowerCase() ?? scheme)) return false
    return ask({ title: `已打开 ${byName ?? scheme}`, text: address, choices: [['返回应用', true]] })
  },
} satisfies OutsideApps
