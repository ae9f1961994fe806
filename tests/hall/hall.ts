/*
 * Opens a signed-in client with the device's permissions, location and album answered in advance,
 * and gives tests shortcuts for filling in forms and for reading the hall's orders from the
 * backend's books.
 */
import { hallBooks } from '../../backend/verticals/hall/books'
import { openClient, type Client, type ClientOptions } from '../client'

export const stadium = { name: '黄龙体育中心', address: '浙江省杭州市西湖区黄龙路 1 号', latitude: 30.2678, longitude: 120.1297 }

/** The picture that the simulated album returns. */
const photo = 'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='

export async function open(options: ClientOptions = {}) {
  // The caller's answers are merged one by one over these defaults, so overriding one keeps the
  // rest.
  const client = await openClient({
    signedIn: true, ...options,
    answers: { 'permissions.request': 1, 'location.pick': stadium, 'location.locate': stadium, 'album.choosePictures': [photo], ...options.answers },
  })
  const own = hallBooks(client.backend.books)
  return { ...client, own, task: (order_no: string) => own.orders.find(order => order.order_no === order_no)! }
}

/** Opens a row's sheet, picks an option and confirms. */
export async function choose(client: Client, row: string | RegExp, option: string | RegExp) {
  await client.tap(row)
  await client.tap(option)
  await client.rest()
  await client.tap('确认')
  // Anchored to match the button's exact text; waiting for it to go keeps the next tap off the
  // closing sheet.
  await client.gone(/^确认$/)
}

export const fill = (client: Client, placeholder: string, text: string) =>
  client.page.getByPlaceholder(placeholder).filter({ visible: true }).last().fill(text)
