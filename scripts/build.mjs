// npm run build            dist/browser, for any web server, and dist/phone, for the phone package
// npm run build -- phone   one of them
import { installDependencies, runTool } from './setup.mjs'

const folders = ['browser', 'phone']
const wanted = process.argv[2] ? [process.argv[2]] : folders
if (!wanted.every(folder => folders.includes(folder))) {
  console.log(`There is no build "${wanted}", only ${folders.join(' and ')}.`)
  process.exit(1)
}

installDependencies()
const results = await Promise.all(wanted.map(async folder => {
  const mode = folder === 'phone' ? 'phone' : 'production'
  const { ok, output } = await runTool(['vite/bin/vite.js', 'build', '--bypass-lock', '--logLevel', 'warn', '--mode', mode], { minutes: 5 })
  console.log(ok ? `✓ dist/${folder}` : `✗ dist/${folder}\n${output}`)
  return ok
}))
process.exit(results.every(Boolean) ? 0 : 1)
