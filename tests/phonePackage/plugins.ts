import { readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import ts from 'typescript'
import { root } from '../../scripts/setup.mjs'

export type System = 'android' | 'ios'

interface Method { name: string; rtype?: string }

export interface NativePlugin {
  name: string
  methods: Method[]
  /** Checks a call against the plugin's own definitions. Returns the problem, or undefined if the call is valid. */
  faultOf(method: string, options: Record<string, unknown>): string | undefined
}

const { dependencies } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8')) as { dependencies: Record<string, string> }
const manifest = (name: string) => JSON.parse(readFileSync(join(root, 'node_modules', name, 'package.json'), 'utf8'))
const packages = Object.keys(dependencies).filter(name => manifest(name).capacitor)

/** Methods that the native side of every plugin has without declaring them. */
const common: Method[] = [
  { name: 'addListener' }, { name: 'removeListener' },
  ...['removeAllListeners', 'checkPermissions', 'requestPermissions'].map(name => ({ name, rtype: 'promise' })),
]

function nativeCode(folder: string): string {
  if (statSync(folder).isFile()) return readFileSync(folder, 'utf8')
  return readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(java|kt|swift|m)$/.test(file) && !/(^|\/)(test|androidTest|\w*Tests)\//.test(file))
    .map(file => readFileSync(join(folder, file), 'utf8')).join('\n')
}

const method = (name: string, returns = ''): Method =>
  /none/i.test(returns) ? { name } : { name, rtype: /callback/i.test(returns) ? 'callback' : 'promise' }

/** The paths of a plugin's native code and of its type definitions. */
interface Source { code: Record<System, string | undefined>; types: string }

const sources: Source[] = packages.map(name => {
  const { capacitor, types } = manifest(name)
  const within = (path: string) => join(root, 'node_modules', name, path)
  return { code: { android: within(capacitor.android.src), ios: within(capacitor.ios.src) }, types: within(types) }
})
// The client's own plugins.
const own = (types: string, { android, ios }: Partial<Record<System, string>>): Source => ({
  code: { android: android && join(root, 'scripts/phone/android', android), ios: ios && join(root, 'scripts/phone/ios', ios) },
  types: join(root, 'src/phone', types),
})
sources.push(
  own('apps.ts', { android: 'OutsideApps.java' }),
  own('signIn.ts', { ios: 'AppleSignIn.swift' }),
  own('webData.ts', { android: 'WebData.java', ios: 'WebData.swift' }))

/** The name and the methods that a plugin's native code registers. */
function registered(folder: string, system: System): { name?: string; methods: Method[] } {
  const code = nativeCode(folder)
  if (system === 'android') {
    const [, settings = '', className] = /@CapacitorPlugin([^]*?)\bclass (\w+)/.exec(code) ?? []
    const methods = /@PluginMethod(?:\(([^)]*)\))?\s*(?:@\w+(?:\([^)]*\))?\s*)*(?:(?:public|final|override|open) )*(?:void|fun) (\w+)/g
    return {
      name: /\bname\s*=\s*"(\w+)"/.exec(settings)?.[1] ?? className,
      methods: [...code.matchAll(methods)].map(([, returns, name]) => method(name!, returns)),
    }
  }
  const names = /jsName = "(\w+)"|CAP_PLUGIN\(\w+, "(\w+)"/.exec(code)
  const methods = /(?:\(name: "|#selector\(|CAP_PLUGIN_METHOD\()(\w+)[^\n]*?CAPPluginReturn(\w+)/g
  return { name: names?.[1] ?? names?.[2], methods: [...code.matchAll(methods)].map(([, name, returns]) => method(name!, returns)) }
}

const program = ts.createProgram(sources.map(({ types }) => types), {
  module: ts.ModuleKind.ESNext, moduleResolution: ts.ModuleResolutionKind.Bundler, strict: true, skipLibCheck: true, noEmit: true,
})
const checker = program.getTypeChecker()

function definitionOf(entry: string): ts.Type {
  const module = checker.getSymbolAtLocation(program.getSourceFile(entry)!)!
  const found = checker.getExportsOfModule(module)
    .map(symbol => (symbol.flags & ts.SymbolFlags.Alias ? checker.getAliasedSymbol(symbol) : symbol))
    .find(symbol => symbol.flags & ts.SymbolFlags.Interface && /Plugin$/.test(symbol.name))
  if (!found) throw new Error(`${entry} defines no plugin`)
  return checker.getDeclaredTypeOfSymbol(found)
}

/** Checks a value that crossed the bridge against a type. Returns a description of the mismatch, if any. */
function mismatch(value: unknown, type: ts.Type, path = 'options'): string | undefined {
  if (type.flags & (ts.TypeFlags.Any | ts.TypeFlags.Unknown)) return
  if (type.isUnion()) {
    const faults = type.types.map(one => mismatch(value, one, path))
    return faults.includes(undefined) ? undefined : faults.sort((a, b) => b!.length - a!.length)[0]
  }
  const wrong = `${path} is ${JSON.stringify(value)}, not ${checker.typeToString(type)}`
  if (type.isLiteral()) return value === type.value ? undefined : wrong
  if (type.flags & ts.TypeFlags.BooleanLiteral) return String(value) === checker.typeToString(type) ? undefined : wrong
  const plain = [[ts.TypeFlags.String, 'string'], [ts.TypeFlags.Number, 'number']] as const
  for (const [flag, name] of plain) if (type.flags & flag) return typeof value === name ? undefined : wrong
  if (checker.isArrayType(type)) {
    const [element] = checker.getTypeArguments(type as ts.TypeReference)
    return Array.isArray(value) ? value.map((one, n) => mismatch(one, element!, `${path}[${n}]`)).find(Boolean) : wrong
  }
  if (typeof value !== 'object' || value === null) return wrong
  const fields = checker.getPropertiesOfType(type)
  const lacking = fields.find(field => !(field.flags & ts.SymbolFlags.Optional) && !(field.name in value))
  if (lacking) return `${path} lacks "${lacking.name}"`
  for (const [name, part] of Object.entries(value)) {
    const field = fields.find(one => one.name === name)
    const expected = field ? checker.getTypeOfSymbol(field) : checker.getIndexInfosOfType(type)[0]?.type
    if (!expected) return `${path} has no "${name}"`
    const fault = mismatch(part, expected, `${path}.${name}`)
    if (fault) return fault
  }
}

function faultIn(definition: ts.Type, method: string, options: Record<string, unknown>): string | undefined {
  if (method === 'removeListener') return
  const defined = definition.getProperty(method)
  if (!defined) return 'no such method in its definitions'
  const faults = checker.getTypeOfSymbol(defined).getCallSignatures().map(({ parameters: [first] }) => {
    if (!first) return Object.keys(options).length ? 'it takes no options' : undefined
    const type = checker.getTypeOfSymbol(first)
    if (method === 'addListener') return mismatch(options.eventName, type, 'the event')
    const optional = checker.isOptionalParameter(first.valueDeclaration as ts.ParameterDeclaration)
    return optional && !Object.keys(options).length ? undefined : mismatch(options, type)
  })
  return faults.includes(undefined) ? undefined : faults.join(', ')
}

/** The plugins included in a package for this system. */
export const readPlugins = (system: System): NativePlugin[] => sources.flatMap(({ code, types }) => {
  const folder = code[system]
  if (!folder) return []
  const { name, methods } = registered(folder, system)
  if (!name) throw new Error(`${folder} registers no plugin`)
  const definition = definitionOf(types)
  const all = [...common, ...methods]
  return {
    name, methods: all,
    faultOf: (method, options) =>
      all.some(one => one.name === method) ? faultIn(definition, method, options) : `no such method on ${system}`,
  }
})
