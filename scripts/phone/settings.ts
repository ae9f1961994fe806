import { existsSync, readFileSync } from 'node:fs'
import { dirname, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'

/** The operator-specific settings of a phone package. */
export interface OperatorSettings {
  packageId: string
  name: string
  versionName: string
  versionCode: string
  tenantId: string
  apiHost: string
  imageHost: string
  deviceId: string
  mapTiles: string
  mapCredit: string
  cardPages?: string
  guideVideo?: string
  elemeProgram?: string
  weChat: { appId: string; universalLink: string }
  taobaoPlugin: string
  appleTeamId: string
  /** A square PNG without transparency, 1024 pixels wide. */
  icon: string
}

const host = /^https:\/\/[^/\s]+$/

/**
 * Each setting's path in the file, its pattern, and the description for the error message. A setting may be empty only if its pattern
 * allows "", and missing only if it is `optional`, in which case the client uses its default.
 */
const rules: [setting: string, pattern: RegExp, wanted: string, optional?: 'optional'][] = [
  // Valid for both app stores and both compilers.
  ['packageId', /^[a-z][a-z0-9]*(\.[a-z][a-z0-9]*)+$/i, 'letters and digits in at least two parts, like "com.example.shop"'],
  ['name', /^[^\s@?\\][^\\]{0,29}$/, 'the name that people see: at most 30 characters, no "\\", and neither "@" nor "?" first'],
  ['versionName', /^\d+\.\d+\.\d+$/, 'three numbers, like "1.0.6"'],
  ['versionCode', /^[1-9]\d{0,8}$/, 'a whole number that grows with each release'],
  ['tenantId', /^\d+$/, 'digits'],
  ['apiHost', host, 'https:// and the host, without a path'],
  ['imageHost', host, 'https:// and the host, without a path'],
  ['deviceId', /^[0-9a-f]{16}$/, '16 hexadecimal characters'],
  ['mapTiles', /^(https:\/\/(?=\S*\{z\})(?=\S*\{x\})(?=\S*\{y\})\S+)?$/, 'https://… with {z}, {x} and {y} in it, or "" for plain ground'],
  ['mapCredit', /^.{0,60}$/, 'whom a map has to name, at most 60 characters, or ""'],
  ['cardPages', /^(https:\/\/\S+( https:\/\/\S+){3})?$/, 'four https:// addresses with blanks between them', 'optional'],
  ['guideVideo', /^(https:\/\/\S+)?$/, 'an https:// address', 'optional'],
  ['elemeProgram', /^(gh_\w+)?$/, 'the original id of a mini program, "gh_…"', 'optional'],
  ['weChat.appId', /^wx[0-9a-z]+$/, 'the id that WeChat has given the app, "wx…"'],
  ['weChat.universalLink', /^https:\/\/[^/\s]+\/(\S*\/)?$/, 'an https:// address that ends with a slash'],
  ['taobaoPlugin', /^\w+$/, 'the name under which the plugin is registered'],
  ['appleTeamId', /^([A-Z0-9]{10})?$/, 'the 10 characters of the team, or "" to choose it in Xcode'],
  ['icon', /^(.+\.png)?$/, 'a PNG file, or "" for the one that comes along'],
]

/** Each part of the package's identifier names a Java package. */
const javaWords = new Set([
  'abstract', 'assert', 'boolean', 'break', 'byte', 'case', 'catch', 'char', 'class', 'const', 'continue', 'default', 'do', 'double', 'else',
  'enum', 'extends', 'false', 'final', 'finally', 'float', 'for', 'goto', 'if', 'implements', 'import', 'instanceof', 'int', 'interface',
  'long', 'native', 'new', 'null', 'package', 'private', 'protected', 'public', 'return', 'short', 'static', 'strictfp', 'super', 'switch',
  'synchronized', 'this', 'throw', 'throws', 'transient', 'true', 'try', 'void', 'volatile', 'while',
])

const valueAt = (settings: unknown, path: string) =>
  path.split('.').reduce<unknown>((value, key) => (value as Record<string, unknown> | undefined | null)?.[key], settings)

function faultOf(value: unknown, pattern: RegExp, wanted: string): string | undefined {
  if (typeof value === 'number') return pattern.test(String(value)) ? `"${value}", in quotes` : `${wanted}, in quotes`
  return typeof value === 'string' && pattern.test(value) ? undefined : wanted
}

function parse(file: string): unknown {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch (error) {
    throw new Error(`${file} can't be read: ${(error as Error).message}`)
  }
}

export function readSettings(file: string): OperatorSettings {
  const settings = parse(file) as OperatorSettings
  const faults = rules.flatMap(([path, pattern, wanted, optional]) => {
    const value = valueAt(settings, path)
    const fault = optional && value === undefined ? undefined : faultOf(value, pattern, wanted)
    return fault ? [`  ${path}: ${fault}`] : []
  })
  const word = String(settings?.packageId).split('.').find(part => javaWords.has(part))
  if (word) faults.push(`  packageId: no part may be "${word}", which is a word of Java's own`)
  const icon = settings?.icon
    ? resolve(dirname(file), settings.icon)
    : fileURLToPath(new URL('./icon.png', import.meta.url))
  if (!faults.length && !isIcon(icon)) faults.push(`  icon: ${icon} is no PNG of 1024 × 1024 pixels without transparency`)
  if (faults.length) throw new Error(`${file} needs:\n${faults.join('\n')}`)
  return { ...settings, icon }
}

/** The settings that still have the example's values, with which nobody can use the package. */
export const placeholdersIn = (settings: OperatorSettings): string[] =>
  rules.map(([path]) => path).filter(path => /^wx0+$|^https:\/\/[^/]*\.example(\/|$)/.test(String(valueAt(settings, path))))

/** The App Store only accepts an opaque PNG of 1024 × 1024 pixels. */
function isIcon(file: string): boolean {
  if (!existsSync(file)) return false
  const head = readFileSync(file).subarray(0, 26)
  const opaque = head[25] === 2 || head[25] === 3
  return head.toString('latin1', 1, 4) === 'PNG' && head.readUInt32BE(16) === 1024 && head.readUInt32BE(20) === 1024 && opaque
}
