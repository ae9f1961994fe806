import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { chromium } from 'playwright-core'
import { drawNamedPicture } from '../../backend/pictures'
import { guideVideoPath } from '../../src/config/imageHost'
import { findChromium, root } from '../setup.mjs'
import { namedPictures } from './catalogue'
import { overviewPage, type WrittenPicture } from './overview'
import { recompress } from './png'

/** Runs in the browser. The PNG comes back as base64. */
async function rasterize(svg: string) {
  const image = new Image()
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
  await image.decode()
  const { naturalWidth: width, naturalHeight: height } = image
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  canvas.getContext('2d')!.drawImage(image, 0, 0)
  return { width, height, png: canvas.toDataURL('image/png').split(',')[1]! }
}

/** Writes every file that the client requests from the image host, under the path that it requests, and `index.html`. */
export async function writePictures(folder: string, pictures = namedPictures()): Promise<WrittenPicture[]> {
  function write(path: string, content: Buffer | string) {
    const file = join(folder, path)
    mkdirSync(dirname(file), { recursive: true })
    writeFileSync(file, content)
  }

  const written: WrittenPicture[] = []
  const browser = await chromium.launch({ executablePath: findChromium() })
  try {
    const page = await browser.newPage()
    for (const picture of pictures) {
      const svg = drawNamedPicture(picture.path)
      if (!svg) throw new Error(`${picture.table} lists "${picture.name}", but backend/pictures has no drawing of that name.`)
      const { width, height, png } = await page.evaluate(rasterize, svg)
      const content = recompress(Buffer.from(png, 'base64'))
      write(picture.path, content)
      written.push({ ...picture, width, height, bytes: content.length })
    }
  } finally {
    await browser.close()
  }
  write(guideVideoPath, readFileSync(join(root, 'backend/data/film.mp4')))
  write('index.html', overviewPage(written, guideVideoPath))
  return written
}
