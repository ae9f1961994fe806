import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import ts from 'typescript'
import { picturePath, picturesRoot } from '../../src/config/imageHost'
import { root } from '../setup.mjs'

export interface NamedPicture {
  name: string
  /** Relative to the root of the image host, with a leading slash. */
  path: string
  /** The source file whose table lists it. */
  table: string
}

/**
 * The pictures that the `pictures(folder, group, names)` calls of one source file list. The calls are parsed, not run, because
 * the files around them need a browser. Throws if an argument is computed: such a picture would be missing on the image host.
 */
export function picturesIn(table: string, source: string): NamedPicture[] {
  const code = table.endsWith('.vue') ? [...source.matchAll(/<script[^>]*>(.*?)<\/script>/gs)].map(([, script]) => script).join('\n') : source
  const file = ts.createSourceFile(table, code, ts.ScriptTarget.Latest, true)
  // Only `common/images.ts` itself has the function without importing it.
  let localName = table.endsWith('common/images.ts') ? 'pictures' : undefined
  const found: NamedPicture[] = []

  function refuse(node: ts.Node): never {
    throw new Error(`${table}: pictures() takes string literals only, so that \`npm run pictures\` can list them: ${node.getText()}`)
  }
  const literal = (node: ts.Node) => (ts.isStringLiteralLike(node) ? node.text : refuse(node))

  function visit(node: ts.Node) {
    if (ts.isImportSpecifier(node) && (node.propertyName ?? node.name).text === 'pictures') {
      if (/\/images['"]$/.test(node.parent.parent.parent.moduleSpecifier.getText())) localName = node.name.text
    } else if (ts.isCallExpression(node) && node.expression.getText() === localName) {
      const [folder, group, names] = node.arguments
      if (!folder || !group || !names || !ts.isArrayLiteralExpression(names)) refuse(node)
      for (const name of names.elements.map(literal)) {
        found.push({ name, table, path: picturesRoot + picturePath(literal(folder), `${literal(group)}:${name}`) })
      }
    } else ts.forEachChild(node, visit)
  }
  visit(file)
  return found
}

/** The client's source files without their tests, as [path below `src/`, text]. */
export const sourceFiles = () => readdirSync(join(root, 'src'), { recursive: true, encoding: 'utf8' })
  .filter(file => /(?<!\.test)\.(ts|vue)$/.test(file)).sort()
  .map(file => [file.replaceAll('\\', '/'), readFileSync(join(root, 'src', file), 'utf8')] as const)

/** Every picture that the client can request from the image host, once each. */
export const namedPictures = (): NamedPicture[] => sourceFiles()
  .flatMap(([file, source]) => (/\bpictures\b/.test(source) ? picturesIn(file, source) : []))
  .filter(({ path }, index, all) => all.findIndex(other => other.path === path) === index)
