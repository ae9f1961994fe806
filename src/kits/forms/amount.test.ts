/*
 * Tests which texts `readAmount` turns into plain digits and which it refuses, and that no
 * accepted text is refused halfway through typing.
 */
import { expect, it } from 'vitest'
import { readAmount } from './amount'

it.each([
  ['200', '200'], ['1,286.50', '1286.50'], ['1,000', '1000'], ['1,000,000.5', '1000000.5'], ['1 286.50', '1286.50'],
  ['￥200', '200'], ['¥ 1,000.00', '1000.00'], ['200元', '200'], ['１，２８６．５０', '1286.50'], ['1。5', '1.5'],
  ['1,5', '1.5'], ['12,50', '12.50'], ['0,5', '0.5'], ['.5', '0.5'], ['007', '7'], ['0', '0'], ['1.500', '1.50'],
])('reads "%s" as %s, and everything that is typed until then', (text, amount) => {
  expect(readAmount(text)).toBe(amount)
  // Length 0 is the emptied field: it reads as '', which counts as defined.
  for (let length = 0; length < text.length; length++) expect(readAmount(text.slice(0, length))).toBeDefined()
})

it('reads counts written with decimals, but rounds none', () => {
  expect(['10', '10.00', '1,000', '1.5', '1,5', '0.5'].map(text => readAmount(text, 0))).toEqual(['10', '10', '1000', undefined, undefined, undefined])
})

// 1.286 is refused for its third decimal, while 1.500 above loses only a zero; 12345678901 has
// more than ten whole digits.
it.each([
  '-5', '－5', '+5', '$200', '1.286,50', '1.286', '0,500', '1,0000', '12,34,567', '1.2.3', '1-2', '1e3', '5²', '1万', '200块', 'abc', '12345678901',
])('refuses "%s"', text => expect(readAmount(text)).toBeUndefined())
