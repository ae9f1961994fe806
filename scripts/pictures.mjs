// npm run pictures             dist/pictures: the files that the client requests from the image host, and an overview page
// npm run pictures -- folder   the same in another folder
import { rmSync } from 'node:fs'
import { join, relative, resolve } from 'node:path'
import { canDrawChinese, installBrowser, installDependencies, root } from './setup.mjs'

const [target] = process.argv.slice(2)
const folder = target ? resolve(target) : join(root, 'dist/pictures')

try {
  installDependencies()
  if (!installBrowser() || !canDrawChinese()) throw new Error('No pictures were written: drawing them needs a browser and a Chinese font.')
  const { tsImport } = await import('tsx/esm/api')
  const { writePictures } = await tsImport('./pictures/write.ts', import.meta.url)
  // A folder named by the user may hold other files, so only our own is emptied.
  if (!target) rmSync(folder, { recursive: true, force: true })
  const written = await writePictures(folder)
  const shown = relative('.', folder) || '.'
  console.log(`✓ ${shown}: ${written.length} pictures and the guide video. Upload it to the root of the image host.`)
  console.log(`  Overview: ${join(shown, 'index.html')}`)
} catch (error) {
  console.log(error instanceof Error ? error.message : error)
  process.exit(1)
}
