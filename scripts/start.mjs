// npm start: the client with its stand-in backend, on http://localhost:5173 or the next free port.
import { spawn } from 'node:child_process'
import { installDependencies, root } from './setup.mjs'

installDependencies()
const { startDevelopment } = await import('tsx/esm/api').then(({ tsImport }) => tsImport('./development.ts', import.meta.url))
const { url } = await startDevelopment({ port: Number(process.env.PORT ?? 5173) })
console.log(`\n  ${url}\n`)
openBrowser(url)

/** Only in an interactive local session. */
function openBrowser(address) {
  if (process.env.CI || process.env.SSH_CONNECTION || !process.stdout.isTTY) return
  const [program, ...args] = {
    darwin: ['open', address],
    win32: ['cmd', '/c', 'start', '', address],
  }[process.platform] ?? (process.env.DISPLAY || process.env.WAYLAND_DISPLAY ? ['xdg-open', address] : [])
  if (program) spawn(program, args, { cwd: root, stdio: 'ignore', detached: true }).on('error', () => {}).unref()
}
