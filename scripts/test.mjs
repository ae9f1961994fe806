// npm test                      everything
// npm test -- unit              one part: types, lint, compat, unit, journeys, built or webkit
// npm test -- journeys orders   only the test files whose path contains "orders"
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync } from 'node:fs'
import { join, relative } from 'node:path'
import { installBrowser, installDependencies, installWebKit, root, runTool } from './setup.mjs'

const [only, ...filters] = process.argv.slice(2)
const parts = ['types', 'lint', 'compat', 'unit', 'journeys', 'built', 'webkit']
const impatient = filters.length ? { IMPATIENT: '1' } : {}
/** A build to run the part "built" on, in place of a fresh one. */
const given = process.env.CLIENT_FOLDER
const wanted = part => !only || only === part

// Several runs may share this folder at the same time.
const scratch = join(root, '.cache', `test-${process.pid}`)
const total = { passed: 0, failed: 0 }

/** @param {string} name @param {() => Promise<{ passed: number, failed: number, output: string }>} work */
async function step(name, work) {
  const start = Date.now()
  const { passed, failed, output } = await work()
  total.passed += passed
  total.failed += failed
  const seconds = Math.round((Date.now() - start) / 1000)
  console.log(`${failed ? '✗' : '✓'} ${name}: ${failed ? `${failed} failed` : passed > 1 ? passed : 'ok'} (${seconds} s)`)
  if (failed) console.log(output.trimEnd() + '\n')
  return !failed
}

/** @param {string} name @param {string[]} command */
const check = (name, command, env = {}) => step(name, async () => {
  const { ok, output } = await runTool(command, { minutes: 10, env })
  return { passed: Number(ok), failed: Number(!ok), output }
})

/** @param {string} project @param {string[]} selection */
async function vitest(project, env, selection) {
  const report = join(scratch, `${project}.json`)
  rmSync(report, { force: true })
  const { ok, output } = await runTool([
    'vitest/vitest.mjs', 'run', '--project', project, '--reporter=dot', '--reporter=json', `--outputFile.json=${report}`, ...selection,
  ], { minutes: 60, env })
  return { ...count(report, ok), output }
}

/** Journeys that have failed, for `tryAgain`. */
const failures = []

const tests = (name, project, env = {}) => step(name, async () => {
  // Fewer workers for filtered runs: several of them may run at once.
  const { failing, ...result } = await vitest(project, env, [...filters.length ? ['--maxWorkers', '3'] : [], ...filters])
  if (project !== 'unit') failures.push(...failing.map(journey => ({ ...journey, project, env })))
  return result
})

/** A run that crashed, found no tests or failed outside its tests counts as a failure, even if some tests passed. */
function count(report, ok) {
  try {
    const files = JSON.parse(readFileSync(report, 'utf8')).testResults
    const results = files.flatMap(file => file.assertionResults.map(result => ({ ...result, file: file.name })))
    const passed = results.filter(result => result.status === 'passed').length
    const failing = results.filter(result => result.status === 'failed')
    const broken = files.filter(file => file.message || file.status === 'failed' && !failing.some(result => result.file === file.name))
    return { passed, failed: failing.length + broken.length || Number(!ok || !passed), failing }
  } catch {
    return { passed: 0, failed: 1, failing: [] }
  }
}

/**
 * Runs each failed journey once more, alone: with a thousand journeys, one that fails once in a thousand runs would fail most builds. What
 * passes now is still a fault to be found, so it is listed. The first journey that fails again ends this, as the build has failed.
 */
async function tryAgain() {
  const unsteady = []
  for (const { file, fullName, title, failureMessages: [error = ''], project, env } of failures) {
    const name = `${relative(root, file)}: ${fullName}`
    const { failed, output } = await vitest(project, env, [file, '-t', `^${fullName.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')}$`])
    if (failed) {
      console.log(`✗ failed again: ${name}\n${output.trimEnd()}\n`)
      break
    }
    total.failed--
    total.passed++
    const picture = `.cache/pictures/failed ${project === 'webkit' ? 'in WebKit ' : ''}${title.replace(/[\\/:]/g, ' ')}.png`
    unsteady.push([name, error, existsSync(join(root, picture)) && picture].filter(Boolean).join('\n').replaceAll('\n', '\n  '))
  }
  if (unsteady.length) console.log(`Passed only when run again, a fault to be found:\n- ${unsteady.join('\n- ')}`)
}

/** A hash of the build's inputs: file names, modification times and settings. */
function sources() {
  const files = ['src', 'public', 'scripts/oldPhones'].flatMap(folder => readdirSync(join(root, folder), { recursive: true }).map(file => join(folder, file)))
  const state = [...files, 'index.html', 'vite.config.ts', 'package-lock.json', '.env.local']
    .map(file => `${file} ${statSync(join(root, file), { throwIfNoEntry: false })?.mtimeMs}`)
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_'))
  return createHash('md5').update(JSON.stringify([state, settings])).digest('hex')
}

/** Builds the client, or reuses an earlier build if no input has changed. */
async function build(name, mode) {
  const builds = join(root, '.cache/builds', mode)
  const folder = join(builds, sources())
  if (existsSync(folder)) return folder
  const fresh = join(scratch, mode)
  // Several builds may run at once, each into its own folder.
  const command = ['vite/bin/vite.js', 'build', '--bypass-lock', '--logLevel', 'warn', '--outDir', fresh, '--emptyOutDir']
  if (!await check(name, command, { NODE_ENV: mode })) return
  mkdirSync(builds, { recursive: true })
  // Removes only old builds: another run may still be using a recent one.
  const anHourAgo = Date.now() - 3_600_000
  for (const old of readdirSync(builds)) if (statSync(join(builds, old)).mtimeMs < anHourAgo) rmSync(join(builds, old), { recursive: true })
  if (!existsSync(folder)) renameSync(fresh, folder)
  return folder
}

/** Without WebKit its tests are skipped, with a message. In CI that is a failure. */
function hasWebKit() {
  if (installWebKit()) return true
  console.log(`${process.env.CI ? '✗' : '-'} WebKit: left out, it needs Linux with the Debian packages webkit2gtk-driver and xvfb`)
  if (process.env.CI) total.failed++
  return false
}

async function run() {
  if (only && !parts.includes(only)) throw new Error(`There is no part "${only}", only ${parts.join(', ')}.`)
  mkdirSync(scratch, { recursive: true })
  installDependencies()
  const browser = !(wanted('journeys') || wanted('built')) || installBrowser()
  if (!browser) total.failed++
  const webKit = wanted('webkit') && hasWebKit()

  const shipped = (wanted('built') || webKit) && (given ? Promise.resolve(given) : build('build', 'production'))
  const [warns, ships] = await Promise.all([
    // A development build, with Vue's warnings, which fail a journey.
    wanted('journeys') && build('build with warnings', 'development'),
    wanted('built') && shipped,
    wanted('types') && check('type check', ['vue-tsc/bin/vue-tsc.js', '--noEmit', '--incremental', '--tsBuildInfoFile', '.cache/types.json']),
    wanted('lint') && check('lint', ['eslint/bin/eslint.js', '.', '--max-warnings', '0', '--cache', '--cache-location', '.cache/eslint']),
    wanted('compat') && check('compatibility with old phones', ['tsx/dist/cli.mjs', 'scripts/oldPhones/index.ts']),
    wanted('unit') && tests('unit tests', 'unit'),
    webKit && shipped && shipped.then(folder => folder && tests('WebKit', 'webkit', { CLIENT_FOLDER: folder, ...impatient })),
  ])
  if (!browser) return
  // The journeys start after the checks above have finished, so that they don't compete for the CPU.
  if (warns) await tests('browser journeys', 'journeys', { CLIENT_FOLDER: warns, ...impatient })
  if (ships) await tests('built client', 'built', { CLIENT_FOLDER: ships })
  await tryAgain()
}

try {
  await run()
} catch (error) {
  console.log(error instanceof Error ? error.message : error)
  total.failed++
} finally {
  rmSync(scratch, { recursive: true, force: true })
}
console.log(`${total.passed} passed, ${total.failed} failed`)
process.exit(total.failed || !total.passed ? 1 : 0)
