import { expect, it } from 'vitest'
import { lessOff, offeredPrice, offerOf, type ChannelQuote } from './quotes'

const quote = (fields: Partial<ChannelQuote>) => ({ price: '12.50', ...fields }) as ChannelQuote

it.each([
  [{}, undefined, '12.50'],
  [{ price: '12.50', company_new_user_discount: 3, company_order_discount: 2, company_order_num: 5 }, '首单减3元', '9.50'],
  [{ price: '2', company_new_user_discount: '3' }, '首单减3元', '0.01'],
  [{ company_order_discount: 2, company_order_num: 3 }, '前3单减2元', '10.50'],
  [{ company_order_discount: 2, company_order_num: 0 }, '前0单减2元', '12.50'],
])('computes the discount text and price for %o', (fields, text, price) => {
  expect(offerOf(quote(fields))?.text).toBe(text)
  expect(offeredPrice(quote(fields))).toBe(price)
})

it('never returns a negative price', () => {
  expect([lessOff('12.50', 3, 2), lessOff(5, 5), lessOff(1, 5), lessOff('0.3', '0.1')]).toEqual([7.5, 0, 0.01, 0.2])
})
