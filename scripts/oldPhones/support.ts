import type { CompatData, Identifier } from '@mdn/browser-compat-data'
import { createRequire } from 'node:module'
import { minimums } from './minimums.ts'

/** MDN's browser compatibility data. */
export const data: CompatData = createRequire(import.meta.url)('@mdn/browser-compat-data')

export interface Finding {
  /** The name under which fallbacks.ts would list it. */
  feature: string
  /** 'needs iOS 15.4 and Chromium 97' */
  problem: string
  advice: string
  line: number
}

const engines = [
  { name: 'iOS', key: 'safari_ios', minimum: parseFloat(minimums.ios) },
  { name: 'Chromium', key: 'webview_android', minimum: minimums.chromium },
] as const

const version = (text: string | boolean | undefined) => parseFloat(String(text).replace('≤', ''))

/**
 * The engine versions that a feature needs; undefined if the minimum engines support it or the data doesn't know it. `prefixed` says that
 * the feature is also written with "-webkit-".
 */
export function lacks(feature: Identifier | undefined, prefixed = false) {
  const support = feature?.__compat?.support
  if (!support) return
  const needs = engines.flatMap(({ name, key, minimum }) => {
    const ranges = [support[key] ?? []].flat()
      .filter(range => !range.flags && (prefixed || !(range.prefix || range.alternative_name)))
    if (ranges.some(range => version(range.version_added) <= minimum && !(version(range.version_removed) <= minimum))) return []
    const since = Math.min(...ranges.map(range => version(range.version_added)).filter(added => added > minimum))
    return since < Infinity ? `needs ${name} ${since}` : `is missing in ${name}`
  })
  return needs.join(' and ') || undefined
}

/** The direct subfeatures of a feature. */
export const children = (feature: Identifier | undefined) =>
  Object.entries(feature ?? {}).filter(([name]) => name !== '__compat') as [string, Identifier][]

/** Looks up a feature by names from the checked code, which may be any word, even "constructor" or "__compat". */
export function find(root: Identifier | undefined, ...path: string[]) {
  return path.reduce((at, name) => (at && name !== '__compat' && Object.hasOwn(at, name) ? at[name] : undefined), root)
}
