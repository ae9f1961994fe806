/*
 * Converts points to contribution through the transfer page and compares the outcome with the
 * backend's books. `open` notes how many entries exist at the start, so `converted` reports only
 * what the test itself caused. Amounts are typed in whole units but kept in hundredths. The first
 * group checks that a repeated or unanswered submission converts once, the second that bad amounts
 * are turned down before a request is sent.
 */
import { describe, expect, it } from 'vitest'
import { contributionBooks } from '../../backend/verticals/sansan/contribution'
import { openClient, type ClientOptions } from '../client'
import { lookAtLast } from '../mall'

async function open(options: ClientOptions = {}) {
  // The options come last, so a test can replace the start page or add a `prepare` step.
  const client = await openClient({ at: '/sansan/contribute/transfer', signedIn: true, ...options })
  const { books } = client.backend
  const before = contributionBooks(books).entries.length
  return {
    ...client,
    fill: (amount: string) => client.page.getByPlaceholder('请输入转入数量').fill(amount),
    /** The conversions since the client opened, as [points, contribution]. */
    converted: () => contributionBooks(books).entries.slice(before).map(({ point, contribution }) => [point, contribution]),
  }
}

describe('points are converted to contribution', () => {
  it.each([
    ['on a double tap', () => {}],
    ['when the response is lost', ({ on }) => on('postSanCo_coConvertPoint').lose(1), true],
    ['when the response is late', ({ on }) => on('postSanCo_coConvertPoint').slow(400)],
  ] satisfies [string, ClientOptions['prepare'], lost?: true][])('once, %s', async (_, prepare, lost?) => {
    // Starts on the overview page and moves on from there, so that there is a page to return to
    // after the conversion.
    const client = await open({ at: '/sansan/contribute/index', prepare })
    const held = client.user.credit1
    await client.go('/sansan/contribute/transfer')
    await client.fill('500')
    // At ten points for one contribution, 500 gives 50.00. Seeing it shows that the page has taken
    // in the amount before the button is tapped.
    await client.see('50.00')
    await client.tapTwice(client.page.getByRole('button', { name: '立即转入' }))
    if (lost) await lookAtLast(client, () => client.tap('立即转入'), '/sansan/contribute/index')
    await client.arrive('/sansan/contribute/index')
    await expect.poll(() => client.page.locator('.records article').filter({ visible: true }).first().innerText()).toMatch(/积分转入：\s*500\s/)
    // A second conversion would add another pair here and take another 500_00 from the points.
    expect(client.converted()).toEqual([[500_00, 50_00]])
    expect(client.user.credit1).toBe(held - 500_00)
  })

  it('only in valid amounts, with a reason for each refusal', async () => {
    const client = await open({
      prepare: ({ books }) => void Object.assign(contributionBooks(books).config, { convert_point_proportion: 3, convert_min_point: 5000 }),
    })
    // The order matters at the end: 100 stays in the field, and at the proportion of 3 its preview
    // is 100 / 3, shown as 33.33.
    for (const [amount, complaint] of [
      ['', '请输入要转入的数量'], ['0', '请输入要转入的数量'], ['2680.01', '数量不足'], ['100', '不得小于最低转入数量'],
    ]) {
      await client.fill(amount!)
      await client.tap('立即转入')
      // The amount is part of the comparison so that a failure names the row it came from.
      expect([amount, await client.toast()]).toEqual([amount, complaint])
    }
    await client.see('33.33')
    expect(client.backend.sent('postSanCo_coConvertPoint')).toEqual([])
  })
})
