import { appConfig } from '@/config'

/** An address from outside, whole; nothing when it names no web page but, say, a script. */
export function webAddress(address: string): string | undefined {
  try {
    const url = new URL(address.trim(), appConfig.host || location.origin)
    return /^https?:$/.test(url.protocol) ? url.href : undefined
  } catch {
    return undefined
  }
}
