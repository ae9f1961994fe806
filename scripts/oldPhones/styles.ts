import type { Identifier } from '@mdn/browser-compat-data'
import postcss, { type AtRule, type Declaration, type Node, type Rule } from 'postcss'
import parseValue from 'postcss-value-parser'
import { children, data, find, lacks, type Finding } from './support.ts'

const { properties, selectors, types, 'at-rules': atRules } = data.css

/** The data nests CSS functions under their types: `color-mix` is under `color`. The shallowest entry wins. */
const functions = new Map<string, Identifier>()
for (let level = children(types); level.length; level = level.flatMap(([, type]) => children(type))) {
  for (const [name, type] of level) if (!functions.has(name)) functions.set(name, type)
}
for (const [name, type] of children(types!.color)) functions.set(name, type)

/** Units that were introduced together share an entry, whose description lists them. */
const units = new Map(children(types!.length).flatMap(([, entry]) =>
  [...entry.__compat?.description?.matchAll(/<code>(\w+)<\/code>/g) ?? []].map(([, unit]) => [unit!, entry] as const)))

type Gap = Omit<Finding, 'line'>
const gap = (feature: string, problem: string | undefined, advice: string): Gap[] => (problem ? [{ feature, problem, advice }] : [])

const asOrnament = 'If old phones lose nothing but an ornament, list it under `ornaments` in scripts/oldPhones/fallbacks.ts.'

export function propertyGaps(name: string, prefixed = true) {
  const advice = /^(translate|scale|rotate)$/.test(name)
    ? `Write \`transform: ${name}(…)\`.`
    : `Do without it, or put it inside \`@supports (${name}: …)\` with a plain rule before. ${asOrnament}`
  return gap(name, lacks(find(properties, name), prefixed), advice)
}

export function valueGaps(value: string, property = '') {
  const advice = value.includes('var(')
    ? 'Write a plain value, and this one inside `@supports`: with var() in it, an old engine does not fall back to an earlier declaration.'
    : 'Write the same property with a plain value before it.'
  const gaps: Gap[] = []
  parseValue(value).walk(node => {
    if (node.type === 'function') gaps.push(...gap(`${node.value}()`, lacks(functions.get(node.value), true), advice))
    if (node.type === 'function' && node.value === 'url') return false
    if (node.type !== 'word') return
    const number = parseValue.unit(node.value)
    if (number) return void gaps.push(...gap(number.unit, lacks(units.get(number.unit)), advice))
    const other = /^(align|place)-/.test(property) && /^(start|end)$/.test(node.value) && `Write \`flex-${node.value}\`, in grids too.`
    gaps.push(...gap(`${property}: ${node.value}`, lacks(find(properties, property, node.value), true), other || advice))
  })
  return gaps
}

export function selectorGaps(selector: string) {
  const advice = 'An old engine drops the whole rule. Set a class in the template instead, or put the rule inside `@supports selector(…)`.'
  return [...selector.replace(/\[[^\]]*\]/g, '').matchAll(/::?([a-z][a-z-]*)/g)]
    .flatMap(([written, name]) => gap(written, lacks(find(selectors, name!)), advice))
}

function declarationGaps(declaration: Declaration, built: boolean) {
  const { prop, value, parent } = declaration
  const siblings = parent!.nodes.filter(node => node.type === 'decl')
  // The build adds prefixes: the sources need none, the built styles must have them.
  const own = propertyGaps(prop, !built || siblings.some(other => other.prop === `-webkit-${prop}`))
  if (own.length) return own.map(each => ({ ...each, feature: `${prop}: ${value}` }))
  // Values with var() and custom properties aren't validated at parse time, so they override the earlier declaration and then fail.
  const fallsBack = !value.includes('var(') && !prop.startsWith('--')
    && siblings.slice(0, siblings.indexOf(declaration)).some(other => other.prop === prop && !valueGaps(other.value, prop).length)
  return fallsBack ? [] : valueGaps(value, prop)
}

function ruleGaps(rule: Rule) {
  const nested = rule.parent?.type === 'rule' ? gap('nesting', lacks(selectors!.nesting), 'Write the whole selector.') : []
  return [...nested, ...selectorGaps(rule.selector)]
}

function atRuleGaps({ name, params }: AtRule) {
  const advice = 'An old engine drops all that is in it. Do without it, or put it inside `@supports` with plain rules before.'
  const conditions = name === 'media' ? [...params.matchAll(/\(([a-z-]+)/g)].map(([, condition]) => condition!) : []
  return [
    ...gap(`@${name}`, lacks(find(atRules, name)), advice),
    ...conditions.flatMap(condition => gap(`@media (${condition})`, lacks(find(atRules, 'media', condition)), advice)),
  ]
}

/** Whether the node is inside an `@supports` that old engines fail, so that they skip it. */
function isGuarded({ parent }: Node): boolean {
  if (!parent) return false
  const { name, params } = parent as AtRule
  const asksForNew = name === 'supports' && !/\b(not|or)\b/.test(params) && [...params.matchAll(/(selector)?\((([\w-]+):)?/g)]
    .some(({ 1: selector, 3: property, index }) => (selector
      ? selectorGaps(params.slice(index))
      : property ? [...propertyGaps(property), ...valueGaps(params.slice(index), property)] : []).length)
  return asksForNew || isGuarded(parent as Node)
}

/** Finds features in a style sheet that the minimum engines lack and that have no fallback. */
export function checkStyles(css: string, { built = false } = {}) {
  const findings: Finding[] = []
  postcss.parse(css).walk(node => {
    const gaps = node.type === 'decl' ? declarationGaps(node, built)
      : node.type === 'rule' ? ruleGaps(node)
        : node.type === 'atrule' ? atRuleGaps(node) : []
    if (gaps.length && !isGuarded(node)) findings.push(...gaps.map(each => ({ ...each, line: node.source!.start!.line })))
  })
  return findings
}
