import { expect } from 'vitest'
import type { Client } from '../client'

export type Gap = readonly [complaint: string, mend: () => Promise<unknown>]

/** Helpers for a long form whose submit button reports the next missing field. */
export const filling = (client: Client) => ({
  fill: (hint: string, text: string) => () => client.page.getByPlaceholder(hint, { exact: true }).fill(text),
  /** Picks a row's first option. */
  choose: (row: string) => async () => {
    await client.tap(row)
    await client.rest()
    await client.tap('确认')
    await client.gone('确认')
  },
  region: (row: string, ...names: string[]) => async () => {
    await client.tap(row)
    await client.rest()
    for (const name of names) await client.tap(name)
    await client.see('浙江省-杭州市-西湖区')
  },
  /** Chooses a picture whose content is the slot's name. */
  picture: (slot: string) => async () => {
    await client.page.evaluate(name => void (window.phone.answers['album.choosePictures'] = [`data:image/png,${name}`]), encodeURI(slot))
    await client.tap(slot)
    await client.page.locator('.picture-slot').filter({ hasText: slot }).locator('.frame:not(.empty)').waitFor()
  },
  async submit(button: string, answer: string) {
    await client.tap(button)
    expect(await client.toast()).toBe(answer)
  },
  async complete(button: string, gaps: readonly Gap[]) {
    for (const [complaint, mend] of gaps) {
      await client.tap(button)
      expect(await client.toast()).toBe(complaint)
      await mend()
    }
  },
  async lookElsewhere() {
    const address = await client.address()
    await client.go('/pages/about/about')
    await client.see('关于我们')
    await client.back()
    await client.arrive(address)
    await client.rest()
  },
  /** The content of the uploaded file at this URL. */
  stored: (address: unknown) => decodeURI(client.backend.books.files.get(new URL(String(address)).pathname)!.body.toString()),
})
