import type { Identifier } from '@mdn/browser-compat-data'
import ts from 'typescript'
import { propertyGaps, selectorGaps, valueGaps } from './styles.ts'
import { children, data, find, lacks, type Finding } from './support.ts'

const { builtins, classes, regular_expressions: patterns } = data.javascript

interface Member {
  owner: string
  /** True for JavaScript built-ins, false for web APIs. */
  builtin: boolean
  problem?: string
}

/** The owners of each member name: "at" belongs to arrays, strings and typed arrays. */
const members = new Map<string, Member[]>()
for (const root of [builtins, data.api]) {
  for (const [owner, feature] of children(root)) {
    for (const [name, member] of children(feature)) {
      members.set(name, [...members.get(name) ?? [], { owner, builtin: root === builtins, problem: lacks(member) }])
    }
  }
}

const globalFeature = (name: string) => find(builtins, name) ?? find(data.api, name) ?? find(data.api, 'Window', name)
const isWindow = (node: ts.Node) => ts.isIdentifier(node) && /^(window|globalThis|self)$/.test(node.text)

/** The engine versions that an event needs, if no target fires it in the minimum engines. */
export function eventProblem(name: string) {
  const owners = members.get(`${name}_event`)?.filter(({ owner }) => /^(Window|Document|\w*Element)$/.test(owner))
  return owners?.every(({ problem }) => problem) ? owners[0]?.problem : undefined
}

/** Maps an interface name in TypeScript's library to its name in the compatibility data. */
const ownerName = (name: string) => name.replace(/^Readonly|Constructor$/g, '').replace(/^IteratorObject$/, 'Iterator')
  .replace(/^(Big)?(Int|Uint|Float)\d+(Clamped)?Array$/, 'TypedArray')

const patternSyntax: [string, RegExp, Identifier | undefined][] = [
  ['regex lookbehind', /(?<!\\)\(\?<[=!]/, patterns!.lookbehind_assertion],
  ['regex modifiers', /(?<!\\)\(\?(?:[ims]+|[ims]*-[ims]+):/, patterns!.modifier],
]

const toPolyfill = 'Do without it, test for it first (`typeof`, `in`, `?.()`), or add it to `polyfills` in scripts/oldPhones/fallbacks.ts.'

/** Whether this use is only a feature test. */
function isTest(node: ts.Node): boolean {
  const { parent } = node
  if (ts.isTypeOfExpression(parent) || ts.isIfStatement(parent)) return true
  if (ts.isPrefixUnaryExpression(parent)) return parent.operator === ts.SyntaxKind.ExclamationToken
  if (ts.isConditionalExpression(parent)) return parent.condition === node
  if (ts.isCallExpression(parent) || ts.isPropertyAccessExpression(parent)) return parent.expression === node && !!parent.questionDotToken
  return ts.isBinaryExpression(parent) && /^(&&|\|\||\?\?)$/.test(parent.operatorToken.getText()) && (parent.left === node || isTest(parent))
}

/**
 * Finds features in a script that the minimum engines lack, unless the same file tests for them. With a `program`, members are identified
 * by their types. Without types (templates, built files), a method is reported only if the minimum engines have no method of that name at
 * all.
 */
export function checkScript(file: ts.SourceFile, program?: ts.Program) {
  const findings: (Finding & { excuses: string[] })[] = []
  /** The names that the file tests for and, prefixed with a dot, the members that it defines itself. */
  const handled = new Set<string>()
  const types = program?.getTypeChecker()

  function report(node: ts.Node, feature: string, problem: string | undefined, advice: string, excuses: string[] = []) {
    if (problem) findings.push({ feature, problem, advice, excuses, line: file.getLineAndCharacterOfPosition(node.getStart()).line + 1 })
  }

  function use(node: ts.Node, word: string, feature: string, problem: string | undefined) {
    report(node, feature, problem, toPolyfill, [word])
  }

  /** The interfaces in TypeScript's library that declare a name: empty for the project's own names, undefined if unknown. */
  function declaredIn(name: ts.Node) {
    const declarations = types?.getSymbolAtLocation(name)?.declarations
    if (!declarations?.length) return
    return declarations.filter(each => program!.isSourceFileDefaultLibrary(each.getSourceFile()))
      .map(({ parent }) => (ts.isInterfaceDeclaration(parent) ? ownerName(parent.name.text) : ''))
  }

  function visitGlobal(node: ts.Node, name: ts.MemberName) {
    const problem = lacks(globalFeature(name.text))
    if (!problem) return
    const declared = declaredIn(name)
    // Without types, a lower-case identifier is assumed to be a local variable unless it is called.
    const isGlobal = declared ? declared.length : node !== name || /^[A-Z]\w{3}/.test(name.text) || (name.text.length > 3 && isCalled(node))
    if (isGlobal) use(node, name.text, name.text, problem)
  }

  const isCalled = (node: ts.Node) => ts.isCallExpression(node.parent) && node.parent.expression === node

  function visitMember(node: ts.PropertyAccessExpression) {
    const { expression: receiver, name: { text: name } } = node
    if (isTest(node)) handled.add(name)
    if (isWindow(receiver)) return visitGlobal(node, node.name)
    if (ts.isIdentifier(receiver) && /^([A-Z]|console$)/.test(receiver.text) && globalFeature(receiver.text)) {
      const feature = find(builtins, receiver.text, name) ?? find(data.api, receiver.text, `${name}_static`)
      return use(node, name, `${receiver.text}.${name}`, lacks(feature))
    }
    if (ts.isPropertyAccessExpression(receiver) && receiver.name.text === 'style') return visitStyle(node, name)

    const owners = members.get(name)
    if (!owners?.some(({ problem }) => problem)) return
    const declared = declaredIn(node.name)
    if (declared?.length === 0) return
    if (declared?.[0]?.startsWith('CSSStyle')) return visitStyle(node, name)
    // The library's mixins don't exist in the data, which lists the member under the receiver's own type.
    const names = declared && [...declared, types!.getTypeAtLocation(receiver).getNonNullableType().getSymbol()?.name]
    // A common word such as "show" or "take" could be a method of any object.
    const isTelling = isCalled(node) && (/[A-Z]/.test(name) || /^(Array|String|Set)$/.test(owners[0]!.owner))
    const member = owners.find(({ owner }) => names?.includes(owner))
      ?? ((declared || isTelling) && owners.every(({ problem }) => problem) ? owners[0] : undefined)
    if (!member) return
    const excuses = member.builtin ? [name] : [name, member.owner, ...declared ? [] : [`.${name}`]]
    report(node, `${member.owner}.prototype.${name}`, member.problem, toPolyfill, excuses)
  }

  function visitStyle(node: ts.Node, name: string) {
    const property = name.replace(/[A-Z]/g, '-$&').toLowerCase()
    for (const { feature, problem, advice } of propertyGaps(property)) report(node, feature, problem, advice)
  }

  function visitPattern(node: ts.Node, source: string, flags: string) {
    const advice = 'An old engine throws on this pattern, and no polyfill helps: use a capturing group or a second test.'
    for (const [feature, syntax, entry] of patternSyntax) if (syntax.test(source)) report(node, feature, lacks(entry), advice)
    if (flags.includes('v')) report(node, 'regex flag v', lacks(builtins!.RegExp!.unicodeSets), advice)
  }

  /** Checks styles and selectors that a script builds as strings. */
  function visitText(node: ts.Node, text: string) {
    const gaps = [...text.match(/\b[a-z]+(-[a-z]+)+\(|\b\d+(cq|[dsl]v)[a-z]+\b/g) ?? []].flatMap(value => valueGaps(value))
    for (const { feature, problem } of [...gaps, ...selectorGaps(text.match(/:[a-z-]+\(/g)?.join(' ') ?? '')]) {
      report(node, feature, problem, 'Do without it: styles and selectors in a script have no fallback.')
    }
  }

  function visitCall(node: ts.CallExpression | ts.NewExpression) {
    const callee = ts.isPropertyAccessExpression(node.expression) ? node.expression.name : node.expression
    const [first, second] = node.arguments ?? []
    if (!first || !ts.isIdentifier(callee)) return
    if (callee.text === 'RegExp') visitPattern(node, first.getText(), second && ts.isStringLiteralLike(second) ? second.text : '')
    if (callee.text === 'addEventListener' && ts.isStringLiteralLike(first)) {
      use(node, `on${first.text}`, `${first.text} event`, eventProblem(first.text))
    }
    if (!types || second || !/^Date(\.parse)?$/.test(node.expression.getText())) return
    // The data has no entry for this: before iOS 16, "2025-01-31 08:00" is an invalid date.
    const type = types.getTypeAtLocation(first)
    const isText = (type.isUnion() ? type.types : [type]).some(({ flags }) => flags & ts.TypeFlags.StringLike)
    if (isText && !/['}]T['$\d]|GMT/.test(first.getText())) {
      report(node, 'date parsing', 'differs before iOS 16, which reads no blank between date and time',
        "Pass numbers, or put the T in on the spot: `text.replace(' ', 'T')`.")
    }
  }

  function visit(node: ts.Node) {
    if (ts.isTypeNode(node) && !ts.isExpressionWithTypeArguments(node)) return
    const { parent } = node
    if (ts.isPropertyAccessExpression(node)) visitMember(node)
    else if (ts.isIdentifier(node)) {
      const isName = (parent as ts.NamedDeclaration).name === node || (parent as ts.BindingElement).propertyName === node
      if (!isName && isTest(node)) handled.add(node.text)
      else if (!isName) visitGlobal(node, node)
      else if (!ts.isPropertyAccessExpression(parent) || ts.isBinaryExpression(parent.parent)) handled.add(`.${node.text}`)
    } else if (ts.isCallExpression(node) || ts.isNewExpression(node)) visitCall(node)
    else if (ts.isRegularExpressionLiteral(node)) visitPattern(node, node.text, node.text.slice(node.text.lastIndexOf('/')))
    else if (ts.isStringLiteralLike(node) || ts.isTemplateLiteralToken(node)) {
      if (ts.isBinaryExpression(parent) && parent.operatorToken.kind === ts.SyntaxKind.InKeyword) handled.add(node.text)
      visitText(node, node.text)
    } else if (ts.isAwaitExpression(node) && !ts.findAncestor(node, ts.isFunctionLike)) {
      report(node, 'top-level await', 'fails on older iPhones when two modules import the file at once', 'Move it into a function.')
    } else if (ts.isClassStaticBlockDeclaration(node) && !program) {
      report(node, 'class static block', lacks(classes!.static!.initialization_blocks), 'The build must lower it: see `buildTarget`.')
    }
    ts.forEachChild(node, visit)
  }
  visit(file)

  return findings.filter(({ excuses }) => !excuses.some(name => handled.has(name))) as Finding[]
}
