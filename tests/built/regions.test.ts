import { expect, test } from 'vitest'
import { openClient } from '../client'

test('the full region tree is loaded in a worker, and its picker scrolls by touch', async () => {
  const client = await openClient({ at: '/express/address/index', signedIn: true })
  const { page, devtools } = client
  const reader = page.waitForEvent('worker')
  await client.go('/express/address/add')
  await client.tap('请选择省市区')
  await reader

  const top = () => client.find('北京市').evaluate(row => row.getBoundingClientRect().top)
  await expect.poll(top).toBeLessThan(812)
  await client.rest() // A sheet ignores touches while it slides in.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: number[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(y => ({ x: 90, y })) })
  await touch('touchStart', 780)
  for (let y = 770; y > 380; y -= 10) await touch('touchMove', y)
  await touch('touchEnd')
  await expect.poll(top).toBeLessThan(100)
})
