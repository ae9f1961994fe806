import { expect, it, vi } from 'vitest'
import { parseAddress } from '@/stack/address'
import { namedAddress } from './address'

vi.stubGlobal('location', { origin: 'https://veloria.cn' })

const shop = 'https://shop.cn/list?type=2&back=https%3A%2F%2Fa.cn%2F%3Fx%3D1%26y%3D2#top'

it.each([
  [`url=${shop}`, shop],
  [`url=${encodeURIComponent(shop)}`, shop],
  ['url=https://oil.cn/pay&seq=7&from=app', 'https://oil.cn/pay?seq=7&from=app'],
  [`url=${encodeURIComponent('https://oil.cn/pay?id=1')}&seq=7`, 'https://oil.cn/pay?id=1&seq=7'],
  ['url=javascript:alert(1)', undefined],
  ['url=%20javascript%3Aalert(1)', undefined],
  ['url=java\nscript:alert(1)', undefined],
  ['url=data:text/html,<script>alert(1)</script>', undefined],
  ['url=file:///etc/hosts', undefined],
  ['url=', undefined],
  ['', undefined],
])('reads the query "%s" as %s', (query, address) => {
  expect(namedAddress(parseAddress(`/pages/webview/webview?${query}`).query)).toBe(address)
})
