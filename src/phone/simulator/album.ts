import type { Album } from '../album'
import { pickFiles } from '../files'

/** In a browser, saving to the album downloads the file. */
async function save(address: string): Promise<boolean> {
  try {
    const reply = await fetch(address)
    if (!reply.ok) return false
    const href = URL.createObjectURL(await reply.blob())
    const name = address.startsWith('http') ? new URL(address).pathname.split('/').pop() : ''
    Object.assign(document.createElement('a'), { href, download: name }).click()
    setTimeout(() => URL.revokeObjectURL(href), 60_000)
    return true
  } catch {
    return false
  }
}

export default {
  choosePictures: ({ count, source }) => pickFiles('image/*', source === 'camera' ? 1 : count, source === 'camera'),
  chooseVideo: async () => (await pickFiles('video/*', 1))[0] ?? null,
  savePicture: save,
  saveVideo: save,
} satisfies Album
