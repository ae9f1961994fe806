import { readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import ts from 'typescript'
import { root } from '../setup.mjs'
import { checkComponent } from './components.ts'
import { ornaments, polyfills, styleFallbacks, unreachedInLibraries } from './fallbacks.ts'
import { checkScript } from './scripts.ts'
import { checkStyles } from './styles.ts'
import type { Finding } from './support.ts'

/** File contents by path. */
type Files = Record<string, string>

export const allowed = { ...polyfills, ...styleFallbacks, ...ornaments }

export function readFiles(folder: string): Files {
  const names = readdirSync(folder, { recursive: true }).map(String).filter(name => /(?<!\.test)\.(ts|js|vue|css)$/.test(name))
  return Object.fromEntries(names.map(name => [join(folder, name), readFileSync(join(folder, name), 'utf8')]))
}

const refused = (file: string, findings: Finding[], accepted: object) =>
  findings.filter(({ feature }) => ![feature, feature.split(': ')[0]!].some(name => Object.hasOwn(accepted, name)))
    .map(finding => ({ ...finding, file }))

/** Finds features in the client's sources that the minimum engines lack and that have no fallback. */
export function checkSources(files: Files, accepted: object = allowed) {
  const findings = new Map<string, Finding[]>()
  const scripts = new Map<string, string>()
  for (const [file, text] of Object.entries(files)) {
    const component = file.endsWith('.vue') ? checkComponent(text) : undefined
    findings.set(file, component?.findings ?? (file.endsWith('.css') ? checkStyles(text) : []))
    if (component) scripts.set(`${file}.ts`, component.script)
    else if (file.endsWith('.ts')) scripts.set(file, text)
  }

  const { options } = ts.parseJsonConfigFileContent({ ...ts.readConfigFile(join(root, 'tsconfig.json'), ts.sys.readFile).config, include: [] }, ts.sys, root)
  const host = ts.createCompilerHost(options, true)
  host.readFile = file => scripts.get(file) ?? ts.sys.readFile(file)
  host.fileExists = file => scripts.has(file) || ts.sys.fileExists(file)
  const program = ts.createProgram([...scripts.keys()], { ...options, types: [] }, host)
  for (const file of scripts.keys()) findings.get(file.replace(/\.vue\.ts$/, '.vue'))!.push(...checkScript(program.getSourceFile(file)!, program))

  return [...findings].flatMap(([file, found]) => refused(file, found, accepted))
    .filter(({ file, line }) => !/(\/\/|\/\*|<!--) Old phones: \S/.test(files[file]!.split('\n')[line - 2] ?? ''))
}

/** The same check for a built client, which also covers the libraries and the build's own lowering and prefixing. */
export function checkBuilt(files: Files, accepted: object = { ...allowed, ...unreachedInLibraries }) {
  return Object.entries(files).flatMap(([file, text]) => refused(file, file.endsWith('.css')
    ? checkStyles(text, { built: true })
    : checkScript(ts.createSourceFile(file, text, ts.ScriptTarget.Latest, true)), accepted))
}

/** Runs `checkBuilt` on a build folder and returns printable lines. */
export function problemsOfBuild(folder: string) {
  // The polyfills themselves probe for all sorts of features.
  const files = Object.entries(readFiles(folder)).filter(([file]) => !basename(file).startsWith('polyfills-'))
  if (!files.length) throw new Error(`There is no built client in ${folder}.`)
  const advice = 'If `npm test -- compat` is green, either the build has dropped a fallback declaration (use @supports), or a library '
    + 'uses this (add it to `polyfills` or `unreachedInLibraries` in scripts/oldPhones/fallbacks.ts).'
  const problems = checkBuilt(Object.fromEntries(files)).map(({ file, feature, problem }) => `${basename(file)}: "${feature}" ${problem}`)
  return problems.length ? [...new Set(problems), advice] : []
}
