/*
 * Checks the pages on which a member exchanges V points and looks at other members of the line.
 * For the exchange, `open` notes the length and last balance of the points log, and the tests
 * compare the entries added since with the credit that was paid out. Amounts are typed in whole
 * units and logged in hundredths, with a negative sign for points given away. The later tests read
 * the members' relations and send away a user without a place in the queue.
 */
import { describe, expect, it } from 'vitest'
import { matrixBooks } from '../../backend/verticals/sansan/matrix'
import { openClient, type ClientOptions } from '../client'
import { enterPassword, lookAtLast, pickOption } from '../mall'

describe('V points', () => {
  async function open(options: ClientOptions = {}) {
    const client = await openClient({ at: '/sansan/exchange/exchange', signedIn: true, ...options })
    // The same array is read again later, so `exchanged` depends on new entries being appended to
    // it.
    const { vPoints } = matrixBooks(client.backend.books)
    const before = vPoints.length
    return {
      ...client,
      held: vPoints.at(-1)!.after,
      fill: (amount: string) => client.page.getByPlaceholder('请输入数量').fill(amount),
      exchanged: () => vPoints.slice(before).map(({ type, amount }) => [type, amount]),
    }
  }

  // For 95 points the balance gains a tenth, 9.50, and the points gain the same 95.00. The
  // commission gains 7.91, just under a twelfth.
  it.each([
    ['余额', 'to_yue', 'credit2', 9_50], ['积分', 'to_jf', 'credit1', 95_00], ['佣金', 'to_yj', 'credit3', 7_91],
  ] as const)('are exchanged for %s once when the response is lost and the user looks at the records', async (name, type, credit, got) => {
    const client = await open({ at: '/sansan/user/index', prepare: ({ on }) => on('postSan_vjfTransfer').lose(1) })
    const before = client.user[credit]
    await client.tap('V积分兑换')
    // Balance is the target selected at the start, so only the other two have to be picked.
    if (name !== '余额') {
      await client.page.getByRole('button', { name: '兑换为' }).tap()
      await pickOption(client, name)
    }
    await client.fill('95')
    // Kept as a function because it is done once directly and then handed on to be repeated after
    // the lost response.
    const exchange = async () => {
      await client.tap('立即兑换')
      await enterPassword(client)
    }
    await exchange()
    await lookAtLast(client, exchange, '/sansan/user/index')
    // One entry of -95_00 shows that the repeated attempt was not booked a second time.
    expect(client.exchanged()).toEqual([[type, -95_00]])
    expect(client.user[credit]).toBe(before + got)
    await client.see(String((client.held - 95_00) / 100))
    await client.tap('持有V积分')
    await client.see(`转出到${name}`)
  })

  it('prompt again after a wrong password, and refuse missing, excessive or negative amounts', async () => {
    const client = await open()
    await client.tap('立即兑换')
    expect(await client.toast()).toBe('请输入数量')
    // One hundredth more than is held, the smallest amount that is too much.
    await client.fill(String((client.held + 1) / 100))
    await client.tap('立即兑换')
    expect(await client.toast()).toBe('超出V积分总数')
    // This complaint comes while typing, without a tap on the button. It is polled because the
    // previous message may still be on the screen.
    await client.fill('-5')
    await expect.poll(client.toast).toBe('请输入正确的数字')
    await client.fill('9')
    await client.tap('立即兑换')
    // Enters a wrong password digit by digit on the page's keypad.
    for (const digit of '654321') await client.tap(digit)
    await client.see('交易密码错误,请重试')
    await client.tap('重试')
    await enterPassword(client)
    await client.see('兑换成功')
    // Only the 9 points of the second attempt are booked; the wrong password left no entry.
    expect(client.exchanged()).toEqual([['to_yue', -9_00]])
  })

  it('cannot be exchanged when the operator has disabled it, or without a trading password', async () => {
    // Each situation needs a client of its own, because `prepare` changes the books before the
    // page is opened.
    const closed = await open({
      prepare: ({ books }) => void Object.assign(matrixBooks(books).config, { yue_status: 0, jifen_sw_num: 0, yj_status: 0 }),
    })
    await closed.see('V积分转换功能暂未开启')
    const open2 = await open({ prepare: ({ books }) => void (books.users[1]!.trading_password = '') })
    await open2.see('您还未设置交易密码')
    await open2.tap('去设置')
    await open2.arrive('/pages/set/setPwd?type=2')
  })
})

it('members of a line show who has contributed to them', async () => {
  const client = await openClient({ at: '/sansan/usertwo/index', signedIn: true })
  await client.tap('财富点位')
  await client.see('暂无财富点位归属者')
  await client.tap('推荐人')
  await client.see('周明远')
  await client.tap('知道了')
  await client.tap('财富线')
  const cells = client.page.getByRole('button', { name: '完成贡献' })
  await cells.first().tap()
  await client.see('入链时间:')
  // Counts inside the last page element only, so cards on a page beneath it are not included.
  await expect.poll(() => client.page.locator('.page:last-child .member-card').count()).toBe(2)
  await client.back()
  // The index starts at zero, so this is the third cell, a member without contributors.
  await cells.nth(2).tap()
  await client.see('暂时没有数据')
})

it('a user who is in no queue is sent back', async () => {
  // Zero levels put the user in no queue; the relations page then explains this and returns to the
  // start page.
  const client = await openClient({ at: '/sansan/user/index', signedIn: true, prepare: ({ books }) => void (matrixBooks(books).levels = 0) })
  await client.tap('我的关系')
  await client.see('你还没进入公排')
  await client.arrive('/sansan/user/index')
})
