import { expect, test } from 'vitest'
import { isNewer } from './version'

test.each([
  ['1.0.10', '1.0.9', true],
  ['1.2.0', '1.10.0', false],
  ['1.0.1', '1.0.0', true],
  ['1.0.0.1', '1.0.0', true],
  ['1.0', '1.0.0', false],
  ['2', '1.9.9', true],
  ['', '1.0.6', false],
])('version "%s" is newer than "%s": %s', (offered, installed, newer) => {
  expect(isNewer(offered, installed)).toBe(newer)
})
