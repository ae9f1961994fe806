import { expect, test } from 'vitest'
import { openClient } from '../client'

test('the full region tree is loaded in a worker, and its picker scrolls by touch', async () => {
  const client = await openClient({ at: '/pages/developers/developers?section=Colours' })
  const { page, devtools } = client
  await client.see('--brand')
  const reader = page.waitForEvent('worker')
  await client.find('选择').evaluate((tab: HTMLElement) => tab.click()) // The tabs are still animating in.
  await reader

  await client.tap('省市区')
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
