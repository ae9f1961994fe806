// npm run phone                          dist/package/android and /ios, for the operator in operator.json
// npm run phone -- other.json folder     for another operator, into another folder of this repository
import { existsSync } from 'node:fs'
import { join, relative, resolve } from 'node:path'
import { installDependencies, root, runTool } from './setup.mjs'

const [file = 'operator.json', target = 'dist/package'] = process.argv.slice(2)
const folder = resolve(root, target)

try {
  if (!existsSync(file)) throw new Error(`There is no ${file}: copy operator.example.json and enter the operator's own settings.`)
  installDependencies()
  const { tsImport } = await import('tsx/esm/api')
  const { placeholdersIn, readSettings } = await tsImport('./phone/settings.ts', import.meta.url)
  const { layOut } = await tsImport('./phone/layOut.ts', import.meta.url)

  const settings = readSettings(file)
  const client = join(folder, 'client')
  const build = ['vite/bin/vite.js', 'build', '--bypass-lock', '--logLevel', 'warn', '--mode', 'phone', '--outDir', client, '--emptyOutDir']
  const { ok, output } = await runTool(build, { minutes: 5 })
  if (!ok) throw new Error(output)
  await layOut(settings, client, folder)
  for (const system of ['android', 'ios']) console.log(`✓ ${relative(root, join(folder, system))}`)
  const placeholders = placeholdersIn(settings)
  if (placeholders.length) {
    console.log(`Only for a look: ${file} still has the example's ${placeholders.join(', ')}. Enter the operator's own before you publish.`)
  }
} catch (error) {
  console.log(error instanceof Error ? error.message : error)
  process.exit(1)
}
process.exit()
