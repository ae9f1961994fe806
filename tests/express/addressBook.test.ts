/*
 * Walks one recipient through the address book: recognised from pasted text, corrected by hand,
 * saved, copied and finally moved to another location. The steps build on each other, because the
 * entry saved in the first half is the one edited in the second. Both the stored record and the
 * text on the page are checked.
 */
import { expect, it } from 'vitest'
import { openClient } from '../client'

it('saves recipients, also from pasted text and with a landline number', async () => {
  const client = await openClient({
    at: '/express/address/index', signedIn: true, answers: { 'clipboard.write': true }, prepare: ({ books }) => void (books.addresses = []),
  })
  await client.tap('新建地址')
  // Limited to visible fields, since pages visited earlier may still be in the document with the
  // same labels.
  const field = (name: string) => client.page.getByLabel(name, { exact: true }).filter({ visible: true })

  await field('粘贴地址').fill('李四 浙江省杭州市西湖区文三路188号 13900139000')
  await client.tap('自动识别')
  await expect.poll(() => field('联系方式').inputValue()).toBe('13900139000')
  // The previous person's number must be cleared.
  await field('粘贴地址').fill('王五 江苏省苏州市姑苏区平江路66号')
  await client.tap('自动识别')
  await expect.poll(() => field('姓名').inputValue()).toBe('王五')
  expect(await field('联系方式').inputValue()).toBe('')

  // So must the previous region.
  client.backend.on('postAd_geoCode').refuse({ code: 200, msg: '', data: [{ name: '赵六', address: '人民路1号' }] }, 1)
  await client.tap('自动识别')
  await client.see('请选择省市区')
  // The answer without a region was set for one request only, so the same text now yields its
  // region again.
  await client.tap('自动识别')
  await client.see('江苏省苏州市姑苏区')

  // Eleven digits alone are not enough: this prefix is refused. The next entry shows that `+86`
  // and spaces are dropped from a mobile number.
  await field('联系方式').fill('12812345678')
  await client.tap('确定')
  await client.see('联系方式格式不正确')
  await field('联系方式').fill('+86 138 1234 5678')
  expect(await field('联系方式').inputValue()).toBe('13812345678')
  await field('联系方式').fill('0512 1234567') // Phone keypads on iPhones have no hyphen.
  await client.tap('确定')
  await client.see('江苏省苏州市姑苏区平江路66号')
  // The space typed in the landline number is stored as a hyphen. The book was emptied at the
  // start, so exactly one entry may exist.
  expect(client.backend.books.addresses).toMatchObject([{ name: '王五', mobile: '0512-1234567', area: '320508', is_default: 0, tag: '' }])

  await client.tap('复制')
  expect((await client.calls('clipboard')).at(-1)?.args).toEqual(['姓名:王五;手机号:0512-1234567;地址:江苏省苏州市姑苏区平江路66号'])
  await client.tap(/平江路/)
  await client.see('编辑地址')

  // Courier orders have no street field, so the street stays in the detail text. It must still be shown only once.
  await client.page.evaluate(() => Object.assign(window.phone.answers, {
    'permissions.request': 1, 'location.pick': { name: '', address: '', latitude: 30.27, longitude: 120.15 },
  }))
  await client.tap('定位')
  await expect.poll(() => field('详细地址').inputValue()).not.toContain('平江路')
  const detail = await field('详细地址').inputValue()
  await client.tap('确定')
  await client.arrive('/express/address/index')
  const [{ street }] = client.backend.sent('postAd_edit').map(({ params }) => params) as [{ street: string }]
  expect(street).toBeTruthy()
  // Takes the shortest beginning that ends in 街道, 镇 or 乡; 甲乙街道丙路1号 would give 甲乙街道.
  const town = /^.+?(?:街道|镇|乡)/.exec(detail)![0]
  const row = () => client.page.locator('.where').filter({ visible: true }).innerText()
  await expect.poll(row).toContain(detail)
  // Splitting at the town gives two parts if it occurs once, and three if it is repeated.
  expect((await row()).split(town)).toHaveLength(2)
})
