import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { namedPictures } from '../scripts/pictures/catalogue'
import { writePictures } from '../scripts/pictures/write'
import { openClient } from './client'

const here = { lat: 30.276, lng: 120.13 }
const buttons = ['排行榜', '红包记录', '刷新位置', '发红包', '圈子', '个人中心']

/** Opens the map page, with its pictures served from `folder`. */
async function openMap(folder: string) {
  const client = await openClient({
    at: '/pages/about/about', signedIn: true, stored: here,
    answers: { 'permissions.request': 1, 'location.locate': { latitude: here.lat, longitude: here.lng } },
  })
  const missing: string[] = []
  await client.page.route('**/uploads/image/20260101/*', route => {
    const path = join(folder, new URL(route.request().url()).pathname)
    if (existsSync(path)) return route.fulfill({ path })
    missing.push(path)
    return route.fulfill({ status: 404 })
  })
  await client.go('/map/index/index')
  return { ...client, missing, pictureOf: (name: string) => client.page.getByLabel(name, { exact: true }).locator('img') }
}

test('the written folder serves as the image host, and its overview lists each file', async ({ onTestFinished }) => {
  const folder = mkdtempSync(join(tmpdir(), 'pictures-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const written = await writePictures(folder, namedPictures().filter(({ table }) => table.startsWith('routes/map/')))
  const overview = readFileSync(join(folder, 'index.html'), 'utf8')
  for (const { name, path, width, height } of written) {
    const png = readFileSync(join(folder, path))
    expect([png.toString('latin1', 1, 4), png.readUInt32BE(16), png.readUInt32BE(20)], name).toEqual(['PNG', width, height])
    expect(overview).toMatch(new RegExp(`<h3>${name}</h3><p>${width} × ${height} px.*<code>${path}</code>`))
  }

  const client = await openMap(folder)
  for (const name of buttons) {
    await expect.poll(() => client.pictureOf(name).evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThanOrEqual(160)
  }
  expect(client.missing).toEqual([])
})

test('a control that is only a picture shows its label when the picture fails', async () => {
  const client = await openMap('nowhere')
  const shownText = (picture: Locator) => picture.evaluate((image: HTMLImageElement) => image.offsetHeight >= 40 &&
    image.naturalWidth > 1 &&
    new DOMParser().parseFromString(decodeURIComponent(image.src.split(',')[1]!), 'image/svg+xml').documentElement.textContent)
  for (const name of buttons) await expect.poll(() => shownText(client.pictureOf(name))).toBe(name)
  await expect.poll(() => shownText(client.page.getByAltText('红包', { exact: true }).first())).toBe('红包')

  await client.page.getByAltText('红包', { exact: true }).last().dispatchEvent('click')
  await client.see(/^拆$/)
  await client.back()
  await client.gone(/^拆$/)

  await client.pictureOf('圈子').tap()
  await client.arrive('/map/circle/index')
})
