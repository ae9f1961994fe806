/*
 * Tests the pages for business staff: applying, seeing targets and team members, finding related
 * shops and logging visits. Pages are opened directly by name through at() and open(), and whether
 * the user counts as staff depends on the applications in the staff books, which nobody() clears.
 * The tests then compare the page with those books or with the parameters of the requests sent,
 * since the filters of a list can be seen only in the latter. Lost and late responses show that a
 * form is stored once and that a list keeps to its current filters.
 */
import { describe, expect, it } from 'vitest'
import { staffBooks } from '../../backend/verticals/sansan/staff'
import { openClient, type ClientOptions } from '../client'
import { lookAtLast, pickOption } from '../mall'

const at = (page: string) => `/sansan/fangAffairs/${page}`
const open = (page: string, options: ClientOptions = {}) => openClient({ at: at(page), signedIn: true, ...options })
/**
 * Leaves the user without an application, and so not a member of staff. It replaces the array, so
 * a reference taken before it runs would be outdated.
 */
const nobody: ClientOptions['prepare'] = ({ books }) => void (staffBooks(books).applications = [])

describe('a staff applicant', () => {
  // The keys are also the field names of a stored application, which lets the values typed in be
  // compared with it directly.
  const placeholders = { name: '请输入驻人姓名', mobile: '请输入手机号码', id_no: '请输入身份证号', invite_code: '请输入领导人邀请码' }

  it('applies once when the response is lost, and fills in the form again after a rejection', async () => {
    const client = await open('index', {
      prepare(backend) {
        nobody(backend)
        backend.on('postSanLf_applyBusiness').lose(1)
      },
    })
    await client.tap('申请/查看')
    await client.arrive(at('apply'))
    const { applications } = staffBooks(client.backend.books)
    const values = { name: '林小满', mobile: '13800000002', id_no: '330106199203154528', invite_code: 'SW0001' }
    const complaints = ['请填写姓名', '请填写手机号', '请填写身份证号', '请填写领导人']
    // Submits before filling in each field, so the toast has to name the first one still empty:
    // once the name is there, the complaint is about the mobile number.
    for (const [index, field] of (['name', 'mobile', 'id_no', 'invite_code'] as const).entries()) {
      await client.tap('提交')
      expect(await client.toast()).toBe(complaints[index])
      await client.page.getByPlaceholder(placeholders[field]).fill(values[field])
    }
    await client.tap('提交')
    await client.see('平台审核中')
    // The response to the first submission was lost, yet there is exactly one application, still
    // awaiting a decision.
    expect(applications).toMatchObject([{ ...values, check_status: 0 }])

    // Rejects the application in the books, as an operator would, with the reason that the page
    // has to show.
    Object.assign(applications[0]!, { check_status: 2, refuse_reason: '身份证号有误' })
    // The added query makes the address differ from that of the page already open, which read the
    // application before it was rejected.
    await client.go(at('apply?again=1'))
    await client.see('备注:身份证号有误')
    await client.tap('重新填写')
    // The last match is the form on the newest page, as the earlier one may still be in the
    // document.
    const number = client.page.getByPlaceholder(placeholders.id_no).last()
    expect(await number.inputValue()).toBe(values.id_no)
    await number.fill('330106199203154529')
    await client.tap('提交')
    await client.see('平台审核中')
    // Applying again adds a second application and leaves the rejected one with its old number.
    expect(applications.map(({ id_no }) => id_no)).toEqual([values.id_no, '330106199203154529'])
  })

  it('applies as a selection officer with one tap, and again after a rejection', async () => {
    const client = await open('selection', { prepare: ({ on }) => on('postSanLf_applyXuan').lose(1) })
    // Covers two causes of duplicates at once, the double tap and the lost response. Only one
    // application may result.
    await client.tapTwice(client.page.getByRole('button', { name: '申请成为选品官' }))
    await client.see('请等待审核吧')
    const { selections } = staffBooks(client.backend.books)
    expect(selections.length).toBe(1)
    selections[0]!.check_status = 2
    await client.go(at('selection?again=1'))
    await client.see('原因:')
    await client.tap('重新提交')
    await client.see('请等待审核吧')
    expect(selections.length).toBe(2)
  })
})

// The targets are in hundredths, so 80_000_00 is 80,000.00. One ring is shown in any of the three
// cases, and a target other than zero adds a ring and its label: with both set there are three
// rings.
it.each([
  ['none', 0, 600_000_00, { rings: 1, 月业绩指标: 0, '业绩合计(团队)': 0 }],
  ['their own', 80_000_00, 0, { rings: 2, 月业绩指标: 1, '业绩合计(团队)': 0 }],
  ['their team’s, too', 80_000_00, 600_000_00, { rings: 3, 月业绩指标: 1, '业绩合计(团队)': 1 }],
])('staff see their targets: %s', async (_, own, team, shown) => {
  const client = await open('index', { prepare: ({ books }) => void Object.assign(staffBooks(books).targets, { own, team }) })
  await client.see('个人业绩榜单')
  // Exact matching keeps longer texts that contain a label out of the count.
  const count = (text: string) => client.page.getByText(text, { exact: true }).count()
  expect({
    rings: await count('达成率'), 月业绩指标: await count('月业绩指标'), '业绩合计(团队)': await count('业绩合计(团队)'),
  }).toEqual(shown)
  expect(await client.page.locator('ol .van-icon-medal').count()).toBe(6)
  expect(await count('申请/查看')).toBe(0)
})

it('a team of 23 loads in three pages, and a search without results shows the empty state', async () => {
  const client = await open('team')
  await client.tap(/^直属商务/)
  const cards = client.page.locator('.order-card')
  await expect.poll(() => cards.count()).toBe(10)
  // Ten cards per page: the second brings the count to 20, and the third adds the remaining 3.
  for (const count of [20, 23]) {
    // Showing the last card may not reach the end of the list, so the wheel scrolls on until the
    // next page is requested.
    await cards.last().scrollIntoViewIfNeeded()
    await client.page.mouse.wheel(0, 3000)
    await expect.poll(() => cards.count()).toBe(count)
  }
  expect(await client.page.getByText('团队长：').count()).toBe(0)
  await client.page.getByPlaceholder('请输入商务姓名或邀请码').fill('没有这个人')
  await client.tap('搜索')
  await client.see('暂时没有数据')
})

describe('related shops', () => {
  // A position stored beforehand, so these tests do not depend on the answer to a permission
  // request.
  const stored = { lng: 120.1297, lat: 30.2678 }

  it('match the current filters, ignoring late responses for earlier ones', async () => {
    const client = await open('manage', { stored })
    // Lists type, period and kind of shop for the requests sent so far, oldest first.
    const asked = () => client.backend.sent('getSanLf_merchantList').map(({ params }) => [params.type, params.time_type, params.merchant_type])
    await client.page.getByRole('button', { name: '查看详情' }).first().tap()
    await client.arrive(at('shop?check=1'))
    await expect.poll(asked).toEqual([['2', '3', '']])
    expect(await client.page.getByText('团队关联').count()).toBe(0)
    await client.tap('今日')
    await client.see('占比')
    await client.back()

    await client.tap('查看关联店铺')
    // Holds only requests for shops of kind 2, so the unfiltered ones before and after are
    // answered normally.
    const late = client.backend.on('getSanLf_merchantList').hold(params => params.merchant_type === '2')
    await client.tap('全部店铺')
    await client.tap('线上商家')
    await late.taken
    // The second tap removes the filter again, while the response for the filtered list is still
    // held.
    await client.tap('线上商家')
    await client.see('占比')
    const shops = client.page.locator('.page:last-child article')
    await expect.poll(() => shops.count()).toBe(10)
    const before = await shops.allTextContents()
    // Listening has to start before the release. Once the late response is in, the ten shops on
    // the page must be the same as before.
    const answer = client.page.waitForResponse(/merchant_type=2/)
    late.release()
    await answer
    expect(await shops.allTextContents()).toEqual(before)
    expect(asked().slice(-3)).toEqual([['2', '', ''], ['2', '', '2'], ['2', '', '']])
  })

  it('are no longer filtered by a cleared keyword', async () => {
    const client = await open('shop', { stored })
    const keywords = () => client.backend.sent('getSanLf_merchantList').map(({ params }) => params.keyword)
    const box = client.page.getByPlaceholder('请输入商务邀请码/姓名/手机号搜索')
    await client.see('占比')
    await client.tap('商务信息')
    await box.fill('林')
    await client.tap('确定')
    // The box is emptied without confirming, and switching the tab must nevertheless ask without
    // the old keyword. Further down, confirming an empty box has to do the same.
    await box.fill('')
    await client.tap('团队关联')
    await expect.poll(keywords).toEqual(['', '林', ''])
    await box.fill('林')
    await client.tap('确定')
    await expect.poll(keywords).toEqual(['', '林', '', '林'])
    await box.fill('')
    await client.tap('确定')
    await expect.poll(keywords).toEqual(['', '林', '', '林', ''])
  })

  it('are requested without the phone\'s location only if the user goes on', async () => {
    // The answer 0 denies the permission, and no position is stored here. No shops may be
    // requested until the user moves on to a tab, and then with empty coordinates.
    const client = await open('shop', { answers: { 'permissions.request': 0 } })
    const positions = () => client.backend.sent('getSanLf_merchantList').map(({ params }) => [params.lng, params.lat])
    expect(await client.toast()).toBe('请打开定位权限')
    await client.see('重试')
    expect(positions()).toEqual([])
    await client.tap('团队关联')
    await client.see(/^积/)
    expect(positions()).toEqual([['', '']])
  })
})

describe('visits', () => {
  it('are logged once when the response is lost, and appear first in the list, with its filters reset', async () => {
    const client = await open('visitList', { prepare: ({ on }) => on('postSanLf_submitVisitLog').lose(1) })
    const { visits } = staffBooks(client.backend.books)
    const before = visits.length
    // Sets a filter that matches nothing. If it survived the submission, the new visit would stay
    // hidden from the list.
    await client.page.getByPlaceholder('请输入店铺名称').fill('没有这家店')
    await client.tap('搜索')
    await client.see('暂时没有数据')
    await client.tap('添加拜访店铺')

    // Taps submit on the unfinished form, which complains about one missing entry at a time. The
    // calls below therefore follow the order of its checks.
    const submit = async (complaint: string) => {
      await client.tap('提交')
      expect(await client.toast()).toBe(complaint)
    }
    await submit('请选择拜访日期')
    await client.tap('请选择拜访日期')
    await client.tap('确认')
    await submit('请输入拜访店铺')
    await client.page.getByPlaceholder('请输入拜访店铺').fill('望江茶楼')
    await submit('请选择拜访性质')
    await client.tap('请选择拜访性质')
    await pickOption(client, '服务商家')
    await submit('请输入拜访结果')
    await client.page.getByPlaceholder('请输入拜访结果及过程').fill('教会了新店长核销')
    // After two taps on this choice, the visit is stored with visit_result 0.
    await client.tap('成交')
    await client.tap('成交')
    await submit('随性商务未填写完整')
    const companions = client.page.getByPlaceholder('商务邀请码')
    await companions.fill('SW0003')
    // Goes from one companion to five, at which point the button for adding another disappears.
    // The deletions then lead back to one, which still holds the code typed in first.
    for (const _ of [2, 3, 4, 5]) await client.tap('新增随行商务')
    expect(await client.page.getByText('新增随行商务').count()).toBe(0)
    for (const _ of [4, 3, 2, 1]) await client.tap('删除')
    expect(await companions.count()).toBe(1)

    await client.tapTwice(client.page.getByRole('button', { name: '提交' }))
    await lookAtLast(client, () => client.tap('提交'), at('visitList'))
    await client.see('望江茶楼')
    // The slice leaves only visits added by this test, so the double tap and the repeated
    // submission must have produced one.
    expect(visits.slice(before)).toMatchObject([{ merchant_name: '望江茶楼', visit_type: 2, visit_result: 0, extend_business: ['SW0003'] }])
    // The last request for the list carries no filters, which shows that they were really reset
    // and not just cleared on the page.
    expect(client.backend.sent('getSanLf_visitLog').at(-1)!.params).toMatchObject({ merchant_name: '', start_time: '', end_time: '' })
  })

  it('can be added only by staff', async () => {
    const client = await open('visitList', { prepare: nobody })
    await client.tap('添加拜访店铺')
    await client.see('无法添加拜访信息')
    await client.tap('去申请/查看')
    await client.arrive(at('apply'))
  })
})
