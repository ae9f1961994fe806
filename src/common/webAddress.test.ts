// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { webAddress } from './webAddress'

it.each([
  ['https://a.cn/x?y=1', 'https://a.cn/x?y=1'],
  ['//a.cn/x', expect.stringMatching(/^https?:\/\/a\.cn\/x$/)],
  ['javascript:alert(1)', undefined],
  [' java\nscript:alert(1)', undefined],
  ['data:text/html,<script>alert(1)</script>', undefined],
  ['https://', undefined],
])('resolves %j to %j', (address, page) => {
  expect(webAddress(address)).toEqual(page)
})
