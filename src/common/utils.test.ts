import { describe, expect, it, vi } from 'vitest'
import { computeNum, decimal, formatNumber, getQueryStringUrl, parseTimeFun } from './utils'

describe('computeNum', () => {
  it.each([
    ['add', 0.1, 0.2, 0.3],
    ['add', '-1.5', 2, 0.5],
    ['subtr', 10, '0.01', 9.99],
    ['subtr', '12.', 0.5, 11.5],
    ['add', '-0.5', '0.25', -0.25],
    ['mul', 1.1, 1.1, 1.21],
    ['mul', '9007199254740993', '0.1', 900719925474099.3],
    ['div', 1, 3, 1 / 3],
    ['div', 1, 0, Infinity],
    ['sub', 1, 1, 'error'],
  ])('%s %s and %s', (operation, a, b, result) => expect(computeNum(operation, a, b)).toBe(result))

  it('returns undefined for an unknown operation or an operand that is not a plain decimal', () => {
    const complaints = vi.spyOn(console, 'error').mockImplementation(() => {})
    expect([computeNum('plus', 1, 1), computeNum('add', '1e3', 1), computeNum('add', '', 1), computeNum('add', '.5', 1)])
      .toEqual([undefined, undefined, undefined, undefined])
    expect(complaints).toHaveBeenCalledTimes(4)
    complaints.mockRestore()
  })
})

it.each([['1.005', '1.01'], [0.1 + 0.2, '0.30'], ['', '0.00'], [7, '7.00']])('money of %s', (amount, text) => {
  expect(decimal.money(amount)).toBe(text)
})

it.each([[999, 999], [1000, '1.0K'], [1250, '1.3K'], [9999, '10.0K'], ['10000', '1.0W'], [25000, '2.5W'], ['多', '多']])(
  'formatNumber %s', (count, text) => expect(formatNumber(count)).toBe(text))

it('finds a query value case-insensitively, and only in the first query', () => {
  const address = 'https://a.cn/x?PMID=12&name=%u4F60%20a?smid=9'
  expect(['pmid', 'name', 'smid', 'id'].map(key => getQueryStringUrl(address, key))).toEqual(['12', '你 a', undefined, undefined])
  expect(getQueryStringUrl('pmid=12', 'pmid')).toBeUndefined()
})

it('formats timestamps in seconds and in milliseconds', () => {
  const date = new Date(2026, 2, 5, 8, 9, 7)
  const seconds = date.getTime() / 1000
  expect([parseTimeFun(seconds), parseTimeFun(date.getTime(), 1), parseTimeFun(String(seconds), 6), parseTimeFun(0)])
    .toEqual(['2026-03-05 08:09:07', '2026-03-05', '03-05', ''])
})

it.each([
  ['2026-03-05 08:09:07', 0, '2026-03-05 08:09:07'],
  ['2026/3/5 8:09', 7, '2026-03-05 08:09'],
  ['2026-03-05', 6, '03-05'],
  [new Date(2026, 2, 5, 8, 9, 7).toISOString(), 0, '2026-03-05 08:09:07'],
  ['长期有效', 1, '长期有效'],
  ['0000-00-00 00:00:00', 0, ''],
  [null, 0, ''],
])('shows the time text %s in format %i as "%s"', (time, code, shown) => {
  expect(parseTimeFun(time, code)).toBe(shown)
})
