// Installs what the commands need on a fresh machine. Import only Node's built-in modules here: nothing else is installed yet.
import { spawn, spawnSync } from 'node:child_process'
import { accessSync, constants, existsSync, readFileSync, rmSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Reads each package's own version: npm's record can be wrong when copies of this folder share their files. */
function dependenciesAreThere() {
  const { packages } = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8'))
  return Object.entries(packages).every(([path, { version, optional, devOptional }]) =>
    !path || optional || devOptional || versionOf(path) === version)
}

/** @param {string} path */
function versionOf(path) {
  try {
    return JSON.parse(readFileSync(join(root, path, 'package.json'), 'utf8')).version
  } catch {
    return undefined
  }
}

/** @param {string} command @param {string[]} args */
function run(command, args, env = {}) {
  const { status, error, stdout, stderr } = spawnSync(command, args, {
    cwd: root, encoding: 'utf8', maxBuffer: 1 << 28, env: { ...process.env, ...env }, shell: process.platform === 'win32',
  })
  if (status !== 0) throw new Error(`${command} ${args.join(' ')} failed\n${error ?? stdout + stderr}`)
}

export function installDependencies() {
  if (dependenciesAreThere()) return
  console.log('Installing dependencies ...')
  // Updating an existing node_modules is quicker than a clean install.
  if (existsSync(join(root, 'node_modules'))) {
    rmSync(join(root, 'node_modules/.package-lock.json'), { force: true })
    run('npm', ['install', '--no-save', '--include=dev'])
  } else run('npm', ['ci', '--include=dev'])
}

/** @param {string} file */
function isProgram(file) {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/** @param {string[]} names */
const onPath = (...names) => (process.env.PATH ?? '').split(delimiter).flatMap(folder => names.map(name => join(folder, name)))

/** The Chromium from the CHROMIUM variable, else the first one found. Prefers the headless shell, which needs half the CPU. */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
  return [
    ...onPath(...names),
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    '/Applications/Chromium.app/Contents/MacOS/Chromium',
    'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  ].find(isProgram)
}

/** Only Linux comes without a Chinese font. */
export function canDrawChinese() {
  if (process.platform !== 'linux') return true
  const list = spawnSync('fc-list', [':lang=zh', 'family'], { encoding: 'utf8' })
  return list.status === 0 && list.stdout.trim() !== ''
}

const mayInstall = () => existsSync('/etc/debian_version') && process.getuid?.() === 0

/** @param {string[]} packages */
function installPackages(packages) {
  console.log(`Installing ${packages.join(', ')} ...`)
  // Another installation may hold the lock, and the network may be flaky.
  const patience = ['-o', 'DPkg::Lock::Timeout=300', '-o', 'Acquire::Retries=3']
  const apt = (...args) => run('apt-get', [...patience, ...args], { DEBIAN_FRONTEND: 'noninteractive' })
  apt('update')
  apt('install', '-y', '--no-install-recommends', ...packages)
}

/** Installs Chromium if it is missing and this is Debian, run as root. Returns whether a browser is available. */
export function installBrowser() {
  const missing = [
    ...findChromium() ? [] : ['chromium-headless-shell'],
    ...canDrawChinese() ? [] : ['fontconfig', 'fonts-noto-cjk'],
  ]
  if (missing.length && mayInstall()) {
    installPackages(missing)
  } else if (missing.includes('chromium-headless-shell')) {
    console.log('Chromium or Chrome is needed: install it, or name it in the setting CHROMIUM.')
  } else if (missing.length) {
    console.log('No font with Chinese characters found: pictures will show boxes (Debian: fonts-noto-cjk).')
  }
  return Boolean(findChromium())
}

/** WebKitGTK's WebDriver server and the virtual display that its window needs, if both are installed. */
export function findWebKit() {
  const [driver, display] = ['WebKitWebDriver', 'Xvfb'].map(name => onPath(name).find(isProgram))
  return driver && display ? { driver, display } : undefined
}

/** Installs WebKit if it is missing and this is Debian, run as root. Returns whether it is available. */
export function installWebKit() {
  const missing = [
    ...findWebKit() ? [] : ['webkit2gtk-driver', 'xvfb'],
    ...canDrawChinese() ? [] : ['fontconfig', 'fonts-noto-cjk'],
  ]
  try {
    if (missing.length && mayInstall()) installPackages(missing)
  } catch (error) {
    console.log(error instanceof Error ? error.message : error)
  }
  return Boolean(findWebKit())
}

const running = new Set()

/**
 * Kills a tool and its child processes.
 * @param {import('node:child_process').ChildProcess} child @param {NodeJS.Signals} signal
 */
function end(child, signal) {
  try {
    if (process.platform === 'win32') child.kill()
    else if (child.pid) process.kill(-child.pid, signal)
  } catch { /* it has already exited */ }
}
process.on('exit', () => running.forEach(child => end(child, 'SIGTERM')))
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit(1))

/**
 * Runs one of the installed tools. Resolves with its output; a tool that exceeds its time limit is killed.
 * @param {string[]} command the tool's file below node_modules, and its arguments
 * @param {{ minutes: number, env?: Record<string, string>, cwd?: string, node?: string }} options
 * @returns {Promise<{ ok: boolean, output: string }>}
 */
export function runTool([tool, ...args], { minutes, env = {}, cwd = root, node = process.execPath }) {
  const colours = process.stdout.isTTY ? { FORCE_COLOR: '1' } : { NO_COLOR: '1' }
  return new Promise(resolve => {
    const child = spawn(node, [join(root, 'node_modules', tool), ...args], {
      cwd, env: { ...process.env, ...colours, ...env }, detached: process.platform !== 'win32', stdio: ['ignore', 'pipe', 'pipe'],
    })
    running.add(child)
    let output = ''
    const collect = chunk => { output += chunk }
    child.stdout.setEncoding('utf8').on('data', collect)
    child.stderr.setEncoding('utf8').on('data', collect)
    const finish = ok => {
      clearTimeout(timer)
      end(child, 'SIGKILL')
      running.delete(child)
      resolve({ ok, output })
    }
    let timer = setTimeout(() => {
      output += `\nEnded: it took longer than ${minutes} minutes.\n`
      // SIGTERM first, so that it can close its browser.
      end(child, 'SIGTERM')
      timer = setTimeout(finish, 5000, false)
    }, minutes * 60_000)
    child.on('error', error => { output += error; finish(false) })
    child.on('exit', code => setImmediate(finish, code === 0))
  })
}
