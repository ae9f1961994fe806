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

/** The samples name the city, the position and the phone. Their pictures have to be rotated. */
test('pictures and videos arrive without the place where they were taken, and look as before', async () => {
  const client = await openClient({
    at: '/map/release/index', signedIn: true, stored: here, answers: { 'permissions.request': 1, 'location.locate': null },
  })
  const { page } = client
  const arrived = () => [...client.backend.books.files.values()]
  const send = async (button: Locator, ...endings: string[]) => {
    const [picker] = await Promise.all([page.waitForEvent('filechooser'), button.tap()])
    await picker.setFiles(endings.map(ending => `tests/samples/walk.${ending}`))
  }

  const endings = ['jpg', 'png', 'webp', 'avif']
  await send(client.find('最多9张'), ...endings)
  await expect.poll(() => arrived().length).toBe(endings.length)
  await client.tap('发布类型')
  await client.tap('视频')
  await send(page.getByLabel('添加视频'), 'mp4')
  await page.getByLabel('删除视频').waitFor()

  /** The size, and the colour at the top right, as the browser shows them. */
  const look = (type: string, file: Buffer) => page.evaluate(async address => {
    const picture = new Image()
    picture.src = address
    await picture.decode()
    const context = document.createElement('canvas').getContext('2d')!
    context.drawImage(picture, 0, 0)
    return [picture.naturalWidth, picture.naturalHeight, ...context.getImageData(6, 2, 1, 1).data]
  }, `data:${type};base64,${file.toString('base64')}`)
  for (const { type, body } of arrived()) {
    const ending = type.replace(/.*\//, '').replace('jpeg', 'jpg')
    const original = readFileSync(`tests/samples/walk.${ending}`)
    const traces = /Hangzhou|PhoneMaker|loci/
    expect(original.toString('latin1'), ending).toMatch(traces)
    expect(body.toString('latin1'), ending).not.toMatch(traces)
    if (ending === 'mp4') expect(body.length).toBe(original.length)
    else expect(await look(type, body), ending).toEqual(await look(type, original))
  }
})
