/*
 * Tests the social side of the map in a browser: profiles, the circle with its likes, follows and
 * comments, the sale of districts, and shared links. Most checks compare the page with `town`, the
 * map part of the backend's live books, so a value needed from before an action has to be copied
 * first. Lost, slow, silent or refused responses are set per endpoint, and the tests then check
 * that the client neither forgets a change nor carries one out twice.
 */
import { expect, it, test } from 'vitest'
import { yuan } from '../../backend/money'
import { mapBooks } from '../../backend/verticals/map'
import { openClient, type Client, type ClientOptions } from '../client'
import { payFromBalance } from '../mall'

async function open(options: ClientOptions) {
  const client = await openClient({ signedIn: true, ...options })
  return { ...client, town: mapBooks(client.backend.books) }
}

/**
 * Finds a form row by any text in it, the label as well as the value.
 */
const row = ({ page }: Client, label: string) => page.locator('.form-row', { hasText: label })

test('a cancelled profile change is never saved', async () => {
  const client = await open({ at: '/map/user/setInfo' })
  const profile = client.town.profiles.find(({ uid }) => uid === client.user.uid)!
  // A copy, because `profile` itself is the backend's object and changes with each save. The last
  // comparison thus also covers the fields that no step meant to touch.
  const before = { ...profile }
  await row(client, '签名').tap()
  await client.page.getByPlaceholder('请填写您的签名').fill('写错了')
  await client.tap('取消')
  await row(client, '年龄').tap()
  // Typed in full-width digits, but shown and saved as plain 31.
  await client.page.getByPlaceholder('请填写您的年龄').fill('３１')
  client.backend.on('postMa_UserDetail').lose(1) // The reload fails, but the next save must still include this change.
  await client.tap('确定')
  await expect.poll(() => row(client, '年龄').innerText()).toContain('31')
  await client.see('网络状态不好')
  await row(client, '人脉标签').tap()
  // Two tags are set already, so these two make four, one more than allowed. Tapping 创业者 again
  // brings it down to three.
  for (const tag of ['创业者', '摄影']) await client.tap(tag)
  await client.page.locator('.chip-sheet').getByText('确定').tap()
  expect(await client.toast()).toBe('最多选择三个标签')
  await client.tap('创业者')
  await client.page.locator('.chip-sheet').getByText('确定').tap()
  await expect.poll(() => row(client, '人脉标签').innerText()).toContain('摄影、美食、读书')
  expect(profile).toEqual({ ...before, age: '31', tags: [4, 6, 3] })
})

test('a profile that failed to load cannot be edited', async () => {
  // The loss is set before the page opens, so it hits the first load, and the retry gets a normal
  // answer.
  const client = await open({ at: '/map/user/setInfo', prepare: ({ on }) => void on('postMa_UserDetail').lose(1) })
  await client.see('重试')
  expect(await client.page.getByText('签名').count()).toBe(0)
  await client.tap('重试')
  await client.see('慢慢来，比较快')
})

test('a follow doesn\'t lead to another tab that is still loading', async () => {
  // The list request stays unanswered for the whole test, which keeps the circle's own tab
  // loading.
  const client = await open({ at: '/map/circle/index', prepare: ({ on }) => void on('getMa_CircleList').silent() })
  await client.tap('人脉')
  const tab = client.page.getByRole('tabpanel', { name: '人脉' })
  const left = async () => (await tab.boundingBox())?.x
  await expect.poll(left).toBe(0)
  await client.tap('关注')
  expect(await client.toast()).toBe('已关注')
  // An unwanted slide would take a moment to show, and there is no event to wait for when nothing
  // should happen.
  await client.page.waitForTimeout(500)
  expect(await left()).toBe(0)
})

test('likes and follows show wherever a post is listed, and comments are sent once', async () => {
  // Starts without follows, so the one found at the end must come from this test.
  const client = await open({ at: '/map/circle/index', prepare: ({ books }) => void (mapBooks(books).follows = []) })
  const { page, town, user } = client
  const post = town.posts.find(({ title }) => title.startsWith('今天的豆包'))!
  // Kept as numbers, since both arrays grow while the test runs.
  const [likes, comments] = [post.likes.length, post.comments.length]
  // Tied to the first page, which is still in the document under the details page, so the same row
  // can be checked again after going back.
  const listed = page.locator('.page').first().locator('.post-row', { hasText: '今天的豆包' })
  await listed.getByLabel('点赞').tap()
  expect(await client.toast()).toBe('已点赞')
  await listed.getByText('今天的豆包').tap()
  await client.see('详情')
  await page.getByText('关注', { exact: true }).filter({ visible: true }).last().tap()
  expect(await client.toast()).toBe('关注成功')
  await page.getByPlaceholder('评论(140字)').fill('它一定是想多坐一会儿')
  client.backend.on('postMa_CommentAdd').slow(300)
  await client.tapTwice(page.locator('form').getByText('评论', { exact: true }))
  await client.see('评论成功')
  await client.tap('回复')
  await client.see('楼主')
  await page.getByPlaceholder('评论林小满').fill('笑死')
  // The reply is recorded, but its answer is lost. The client must still show it and clear the
  // field, without adding a second one.
  client.backend.on('postMa_ReplayAdd').lose(1)
  await page.keyboard.press('Enter')
  await client.see('笑死')
  await expect.poll(() => page.getByPlaceholder('评论林小满').inputValue()).toBe('')
  // Looks only at what was added since the start: one comment despite the double tap, with one
  // reply.
  expect(post.comments.slice(comments).map(({ text, replies }) => [text, replies.map(each => each.text)])).toEqual([['它一定是想多坐一会儿', ['笑死']]])
  // Once from the replies to the post, and once more to the circle.
  await client.back()
  await client.back()
  expect(await listed.getByLabel('点赞').innerText()).toContain(String(likes + 1))
  expect(town.follows).toContainEqual(expect.objectContaining({ uid: user.uid, to: post.uid }))
  await client.tap('人脉')
  await client.tap('收藏')
})

test('a failed upload clears neither the board nor the background', async () => {
  const info = JSON.stringify({ province: '33', city: '3301', area: '330106', cityName: '杭州市', areaName: '西湖区' })
  const client = await open({
    at: `/map/territory/index?info=${info}`, answers: { 'album.choosePictures': ['data:image/png;base64,AAAA'] },
    prepare({ books, on }) {
      // Gives the district a lord in advance, so that the board can be changed without buying the
      // district first.
      mapBooks(books).territories[0]!.lord = books.users[1]!.uid
      on('postMa_uploadFile').refuse({ code: 400, msg: '图片太大', data: null })
    },
  })
  const { board } = client.town.territories[0]!
  await client.tap('上传公告牌')
  expect(await client.toast()).toBe('图片太大')
  await client.go('/map/user/index')
  await client.tap('更换背景')
  expect(await client.toast()).toBe('图片太大')
  expect(client.town.territories[0]!.board).toBe(board)
  // No save was sent, so the failed upload can't have overwritten the background with an empty
  // value.
  expect(client.backend.sent('postMa_UserSave')).toEqual([])
})

it('sells a district once, and its new owner can resell it', async () => {
  const info = JSON.stringify({ province: '33', city: '3301', area: '330106', cityName: '杭州市', areaName: '西湖区' })
  const client = await open({ at: `/map/territory/index?info=${info}` })
  const before = client.user.credit2
  // The old price has to be on screen before the books change, or the page would load the new one
  // right away.
  await client.see(`¥${yuan(client.town.territories[0]!.price)}`)
  client.town.territories[0]!.price = 130_00 // The price has changed since the page was opened.
  await client.tap('我要成为领主')
  await client.see('不得发布虚假广告')
  // Only the first order is refused. The client must then fetch the price again and show 130.00,
  // which is 13000 in the books.
  client.backend.on('postMa_TerritoryPlaceOrder').refuse({ code: 400, msg: '价格已变更，请刷新', data: null }, 1)
  await client.tap('确定')
  await client.see('130.00')

  // A district that can't be read leaves the page as it was.
  const record = client.backend.on('postMa_TerritoryPrice').refuse({ code: 400, msg: '该地区暂未开放', data: null }, 1)
  for (const text of ['其他领地', '江苏省', '苏州市', '姑苏区']) await client.tap(text)
  expect(await client.toast()).toBe('该地区暂未开放')

  await client.tap('我要成为领主')
  await client.tap('确定')
  await client.see('余额支付')
  // Without a count, the refusal lasts until `normal()`. The purchase succeeds, but the page can't
  // reload the district and offers a retry.
  record.refuse({ code: 400, msg: '系统繁忙', data: null })
  await payFromBalance(client)
  await client.see('重试')
  record.normal()
  await client.tap('重试')
  await client.see('上传公告牌')
  // One payment at the changed price: neither the refused order nor the failed reload cost
  // anything.
  expect(client.payments().map(({ amount }) => amount)).toEqual([13000])
  expect(client.user.credit2).toBe(before - 13000)
  await client.tap('我要出售领地')
  await client.see('领地挂卖中')
})

it('shows the content of a shared link, and refers to WeChat when the backend returns none', async () => {
  // The code travels as Base64, whose characters can include +, / and =, so it is also encoded for
  // the query.
  const at = (code: string) => `/map/share/index?url=${encodeURIComponent(Buffer.from(code).toString('base64'))}`
  const client = await open({ at: at('6101_2_12'), signedIn: false })
  await client.see('林小满')
  await client.see('新添了一口卤锅')
  await client.go(at('6102_2_12'))
  await client.see('请在微信内打开')
})
