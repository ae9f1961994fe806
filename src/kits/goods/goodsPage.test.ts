// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { parseAddress } from '@/stack/address'
import { idOf } from './goodsPage'

it.each([
  ['goodsId=7&id=8', '7'],
  ['id=8', '8'],
  ['scene=id%3D42', '42'],
  ['scene=42', ''],
  ['params={"goodsId":9,"goods_type":2}', '9'],
  [`params=${encodeURIComponent('{"goods_id":"10"}')}`, '10'],
  ['', ''],
])('the query "%s" gives the goods id "%s"', (query, id) => {
  expect(idOf(parseAddress(`/pages/goods/goodsDetail?${query}`).query)).toBe(id)
})
