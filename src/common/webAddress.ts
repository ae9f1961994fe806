import { appConfig } from '@/config'

/** Resolves an untrusted address to an absolute URL. Undefined unless it is http(s), which rules out `javascript:` URLs. */
export function webAddress(address: string): string | undefined {
  try {
    const url = new URL(address.trim(), appConfig.host || location.origin)
    return /^https?:$/.test(url.protocol) ? url.href : undefined
  } catch {
    return undefined
  }
}
