import { expect, it } from 'vitest'
import { openClient } from './client'

const goods = { goods_id: 20001, goods_sku_id: 101, price: '0', weight: 0, spid: 1, number: 1, cart_id: '' }

it.each([
  ['the remark at a checkout', `/integral/order/confirmOrder?goodArr=${JSON.stringify([goods])}`, '请输入备注信息'],
  ['the number to top up', '/recharge/telephone/index', '请输入手机号码'],
  ['the box for a pasted address', '/pages/address/edit', '支持多种输入，请粘贴或输入文本...'],
])('%s is clear of the page\'s bars when the keyboard leaves little space', async (_, at, placeholder) => {
  const { page } = await openClient({ at, signedIn: true })
  const field = page.getByPlaceholder(placeholder)
  await field.waitFor()
  await page.setViewportSize({ width: 375, height: 360 })
  for (const start of [0, 10_000]) {
    await page.locator('.page-scroller').last().evaluate((box, top) => box.scrollTo(0, top), start)
    expect(await field.evaluate(box => {
      box.scrollIntoView({ block: 'nearest' }) // As phones do when the keyboard opens.
      const { left, top, bottom } = box.getBoundingClientRect()
      return [top + 2, bottom - 2].map(y => document.elementFromPoint(left + 2, y) === box)
    })).toEqual([true, true])
  }
})

it.each([
  ['a number to top up', '/recharge/telephone/index', '请输入手机号码'],
  ['an account', '/ecard/card/transfer?order_no=3016&residue=9', '请填写会员手机号/会员编号'],
])('a digit in the middle of %s can be corrected, also after one that was refused', async (_, at, placeholder) => {
  const { page } = await openClient({ at, signedIn: true })
  const field = page.getByPlaceholder(placeholder)
  await field.fill('13800900001')
  await field.evaluate((box: HTMLInputElement) => box.setSelectionRange(6, 6))
  for (const key of ['0', '-', 'Backspace', '0']) await page.keyboard.press(key)
  expect(await field.inputValue()).toBe('13800000001')
})
