import { expect, it } from 'vitest'
import { ledgers } from './ledgers'

const sources = import.meta.glob<string>('/src/{routes,shared}/**/*.{ts,vue}', { query: '?raw', import: 'default', eager: true })

it('has a ledger for every payment kind', () => {
  const kinds = Object.values(sources).flatMap(text => [...text.matchAll(/endpoint: '\w+',\s+kind: '(\w+)'/g)].map(([, kind]) => kind!))
  expect(kinds).toContain('supply')
  expect(kinds.filter(kind => !(kind in ledgers))).toEqual([])
})
