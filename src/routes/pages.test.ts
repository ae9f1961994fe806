import { expect, it } from 'vitest'
import type { PagePackage } from '@/stack/pages'

const packages = import.meta.glob<PagePackage>('./*/pages.ts', { import: 'default', eager: true })

it('has a file for every listed route', () => {
  const routes = Object.entries(packages).flatMap(([table, pages]) =>
    [...pages].map(([name, load]) => ({ file: table.replace('pages.ts', `${name}.vue`), load })))
  expect(routes.map(({ file }) => file)).toContain('./pages/index/index.vue')
  expect(routes.filter(({ load }) => !load).map(({ file }) => file)).toEqual([])
})
