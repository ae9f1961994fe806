import ts from 'typescript'
import { parse, type SFCTemplateBlock } from 'vue/compiler-sfc'
import { eventProblem } from './scripts.ts'
import { checkStyles, propertyGaps } from './styles.ts'
import { data, find, lacks, type Finding } from './support.ts'

type TemplateNode = NonNullable<SFCTemplateBlock['ast']>['children'][number]
type Element = Extract<TemplateNode, { tag: string }>

const { elements, global_attributes: globalAttributes } = data.html
const advice = 'Do without it. If old phones lose nothing but an ornament, list it under `ornaments` in scripts/oldPhones/fallbacks.ts.'

/** The keys of the objects in a `:style`. */
function styleKeys(expression: string) {
  const keys: string[] = []
  const visit = (node: ts.Node) => {
    if (ts.isObjectLiteralElement(node) && node.name && 'text' in node.name) keys.push(node.name.text.replace(/[A-Z]/g, '-$&').toLowerCase())
    if (!ts.isCallExpression(node)) ts.forEachChild(node, visit)
  }
  visit(ts.createSourceFile('style.ts', `(${expression})`, ts.ScriptTarget.Latest))
  return keys
}

/**
 * Checks the styles and markup of a single-file component. Returns its scripts and template expressions as one script, with their original
 * line numbers, to be checked with the other scripts.
 */
export function checkComponent(source: string) {
  const { script, scriptSetup, template, styles } = parse(source, { sourceMap: false }).descriptor
  const findings: Finding[] = []
  const lines = source.split('\n').map(() => '')
  const keep = (code: string, line: number) => code.split('\n').forEach((text, index) => lines[line - 1 + index] += text)
  const keepStyles = (css: string, line: number) =>
    findings.push(...checkStyles(css).map(finding => ({ ...finding, line: finding.line + line - 1 })))

  function visitElement({ tag, props, loc }: Element) {
    const isNative = !!find(elements, tag)
    const report = (feature: string, problem: string | undefined, line: number) =>
      problem && findings.push({ feature, problem, advice, line })
    report(`<${tag}>`, lacks(find(elements, tag)), loc.start.line)
    for (const prop of props) {
      const { line } = prop.loc.start
      const directive = 'modifiers' in prop ? prop : undefined
      const name = directive ? directive.arg?.loc.source ?? '' : prop.name
      const expression = directive?.exp?.loc
      if (expression && prop.name !== 'slot') keep(`;(${expression.source});`, expression.start.line)
      if (name === 'style' && expression) findings.push(...styleKeys(expression.source).flatMap(key => propertyGaps(key)).map(gap => ({ ...gap, line })))
      if (name === 'style' && 'value' in prop) keepStyles(`a{${prop.value?.content}}`, line)
      if (!isNative) continue
      if (prop.name === 'on') report(`${name} event`, eventProblem(name), line)
      else if (find(elements, tag, name)) report(`<${tag} ${name}>`, lacks(find(elements, tag, name)), line)
      else report(`HTMLElement.prototype.${name}`, lacks(find(globalAttributes, name)), line)
    }
  }

  function visit(node: TemplateNode) {
    if ('tag' in node) {
      visitElement(node)
      node.children.forEach(visit)
    } else if ('content' in node && typeof node.content === 'object') keep(`;(${node.content.loc.source});`, node.content.loc.start.line)
  }

  for (const block of [script, scriptSetup]) if (block) keep(block.content, block.loc.start.line)
  template?.ast?.children.forEach(visit)
  for (const block of styles) keepStyles(block.content, block.loc.start.line)
  return { findings, script: `${lines.join('\n')}\nexport {}` }
}
