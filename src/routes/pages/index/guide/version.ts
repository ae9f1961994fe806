/** The version of the app that the operator offers. */
export interface VersionInfo {
  version: Scalar
  /** 1: the update is mandatory. */
  is_update: number | string
  title: string
  content: string
  /** 2: an Android package that the app installs itself, otherwise a page to open. */
  download_type: number | string
  download_address: string
  /** Despite the names, `update` styles a mandatory update and `force_update` an optional one. */
  tips: Record<'update' | 'force_update', { image?: string; color?: string }>
}

const numbers = (version: Scalar) => (String(version).match(/\d+/g) ?? []).map(Number)

/** Compares part by part: 1.0.10 is newer than 1.0.9, and 1.10.0 than 1.2.0. */
export function isNewer(offered: Scalar, installed: Scalar): boolean {
  const [theirs, ours] = [numbers(offered), numbers(installed)]
  const parts = Math.max(theirs.length, ours.length)
  for (let at = 0; at < parts; at++) {
    const step = (theirs[at] ?? 0) - (ours[at] ?? 0)
    if (step) return step > 0
  }
  return false
}
