import { join } from 'node:path'
import postcss from 'postcss'
import { describe, expect, test } from 'vitest'
import { root } from '../setup.mjs'
import { checkBuilt, checkSources } from './check.ts'
import { addStyleFallbacks } from './plugin.ts'

const script = (code: string) => `<script setup lang="ts">\n${code}\n</script>`
const template = (html: string) => `<template>\n${html}\n</template>`
const style = (css: string) => `<style scoped>\n${css}\n</style>`

/** Components, each with the feature that must be reported on its second line; none if it has a fallback. */
const cases: [source: string, feature?: string][] = [
  [script("Object.hasOwn({}, 'a')"), 'Object.hasOwn'],
  [script('[1].at(-1)'), 'Array.prototype.at'],
  [script("'a'.at(-1)"), 'String.prototype.at'],
  [script('[1].findLast(Boolean)'), 'Array.prototype.findLast'],
  [template('<p>{{ rows.findLastIndex(Boolean) }}</p>'), 'Array.prototype.findLastIndex'],
  [template('<p v-for="row in rows.toReversed()" />'), 'Array.prototype.toReversed'],
  [script('AbortSignal.timeout(1)'), 'AbortSignal.timeout'],
  [template('<main :inert="locked" />'), 'HTMLElement.prototype.inert'],
  [style('p { translate: -50% }'), 'translate: -50%'],
  [template('<p :style="{ rotate: angle }" />'), 'rotate'],
  [style('p:has(b) { color: red }'), ':has'],
  [script("document.querySelector('p:has(b)')"), ':has'],
  [style('p { color: color-mix(in srgb, red, blue) }'), 'color-mix()'],
  [style('p { color: red; color: color-mix(in srgb, var(--a), blue) }'), 'color-mix()'],
  [style('p { font-size: clamp(1px, 6cqi, 9px) }'), 'cqi'],
  [style('p { overflow-wrap: anywhere }'), 'overflow-wrap: anywhere'],
  [style('@container (width > 1px) { p { color: red } }'), '@container'],
  [style('p { & b { color: red } }'), 'nesting'],
  [style('@supports (display: grid) { p { height: 1dvh } }'), 'dvh'],
  [script('structuredClone(1)'), 'structuredClone'],
  [script("new URLSearchParams('').size"), 'URLSearchParams.prototype.size'],
  [script("document.createElement('canvas').getContext('2d')!.roundRect(0, 0, 1, 1)"), 'CanvasRenderingContext2D.prototype.roundRect'],
  [script('/(?<!a)b/.test("b")'), 'regex lookbehind'],
  [script("new Date('2025-01-31 08:00')"), 'date parsing'],
  [script('await fetch(address)'), 'top-level await'],
  [template('<div @scrollend="rest" />'), 'scrollend event'],
  [script("new Date('2025-01-31 08:00'.replace(' ', 'T'))")],
  [script('new Set().size; ({ at: (n: number) => n }).at(1)')],
  [script("if ('requestIdleCallback' in window) requestIdleCallback(() => {})")],
  [script('// Old phones: never reached there.\nstructuredClone(1)')],
  [style('p { height: 100vh; height: 100dvh; user-select: none }')],
  [style('@supports selector(:has(*)) { p:has(b) { color: red } }')],
]

describe('the sources', () => {
  const fileOf = (index: number) => join(root, `src/Case${index}.vue`)
  const files = Object.fromEntries(cases.map(([source], index) => [fileOf(index), source]))
  // Without the project's polyfills and ornaments.
  const findings = checkSources(files, {})

  test.each(cases.map(([source, feature], index) => ({ code: source.split('\n')[1], feature, index })))('$code: $feature', ({ feature, index }) => {
    const found = findings.filter(({ file }) => file === fileOf(index))
    expect(found.map(each => [each.feature, each.line])).toEqual(feature ? [[feature, 2]] : [])
  })
})

test.each([
  ['a.js', 'e.toSorted()', 'Array.prototype.toSorted'],
  ['a.js', 'Promise.withResolvers()', 'Promise.withResolvers'],
  ['a.js', 'RegExp(`(?<=a)b`)', 'regex lookbehind'],
  ['a.js', 'class A{static{}}', 'class static block'],
  ['a.css', 'p{user-select:none}', 'user-select: none'],
])('in a built %s, %s is reported', (file, text, feature) => {
  expect(checkBuilt({ [file]: text }, {}).map(each => each.feature)).toEqual([feature])
})

test('the build adds a style fallback for old engines only', () => {
  const { css } = postcss(addStyleFallbacks).process('a, b { overflow-wrap: anywhere }', { from: undefined })
  expect(css).toContain('@supports not (overflow-wrap: anywhere) { a, b { word-break: break-word } }')
})
