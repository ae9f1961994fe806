import { expect, it } from 'vitest'
import { pointsBooks } from '../../backend/verticals/integral/books'
import { openClient } from '../client'

it('finds goods by category, sort order and keyword', async () => {
  const client = await openClient({ signedIn: true, at: '/integral/index/index' })
  const asked = () => client.backend.sent('postIn_pointGoodsList').at(-1)?.params
  await client.tap('全部商品')
  await client.see('分类列表')
  await expect.poll(asked).toMatchObject({ page: 1, pageSize: 10, categoryId: '', field: 'sale_num', type: 'asc' })
  await client.tap('美妆护肤')
  await expect.poll(asked).toMatchObject({ categoryId: 3, type: 'asc' })
  await client.tap('销量排行')
  await expect.poll(asked).toMatchObject({ categoryId: 3, field: 'sale_num', type: 'desc' })
  await client.tap('积分排序')
  await expect.poll(asked).toMatchObject({ categoryId: 3, field: 'point', type: 'asc' })

  await client.page.getByRole('button', { name: '搜索' }).tap()
  const box = client.page.getByPlaceholder('请输入您当前要搜索的商品')
  await box.fill('耳机 & 音箱 50%')
  await box.press('Enter')
  await client.arrive(/integral\/search\/list/)
  await expect.poll(asked).toMatchObject({ keyWord: '耳机 & 音箱 50%', page: 1 })
  await client.back()
  await client.see('耳机 & 音箱 50%')
  await client.page.getByRole('button', { name: '清空最近搜索' }).tap()
  await client.tap('确定')
  await client.gone('最近搜索')
})

it('opens the right goods from each picture, and leaves a closed mall', async () => {
  const client = await openClient({
    signedIn: true, at: '/tourism/index/index', prepare({ books }) {
      const { points, travel } = pointsBooks(books).homes
      points.is_open = 0
      travel.body.push({ type: 'carousel_map', carousel_data: travel.body[0]!.carousel_data!.slice(2) })
    },
  })
  await client.see('周末就出发')
  await client.page.locator('.home-carousel').nth(1).locator('img').first().tap()
  await client.arrive('/tourism/goods/goods?goodsId=60103')
  await client.go('/integral/index/index')
  expect(await client.toast()).toBe('暂未开放')
  await client.arrive('/tourism/goods/goods?goodsId=60103')
  expect(client.backend.sent('postIn_indexBody')).toHaveLength(0)
})
