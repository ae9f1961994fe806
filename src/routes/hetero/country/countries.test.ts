import { expect, test } from 'vitest'
import { groupCountries, listCountries } from './countries'

test('groups countries by the first letter of their region code, with those without a code last', () => {
  const groups = groupCountries()
  expect(groups.map(({ key }) => key).join('')).toBe('热门ABCDEFGHIJKLMNOPQRSTUVYZ其他')
  expect(groups.slice(1).flatMap(({ countries }) => countries)).toHaveLength(189)
  expect(groups.at(-1)!.countries.map(({ code }) => code)).toEqual([247, 1345, 225, 1670, 596, 599, 262, 1684, 685])
  expect(listCountries().find(({ zh }) => zh === '瑞士'))
    .toEqual({ zh: '瑞士', tw: '瑞士', en: 'Switzerland', code: 41, locale: 'CH' })
})
