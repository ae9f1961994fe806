import { spawnSync } from 'node:child_process'

/** The oldest version that runs Capacitor's command line. */
const oldest = 22

/**
 * The Node that runs Capacitor's command line: this one, or else one from npm. The package "node" would do the same, but its install script
 * may be blocked, and then it silently runs the old one.
 */
export function findNode(): string {
  if (parseInt(process.versions.node) >= oldest) return process.execPath
  const { platform, arch } = process
  const name = `${platform === 'darwin' && arch === 'arm64' ? 'node-bin' : 'node'}-${platform === 'win32' ? 'win' : platform}-${arch}`
  const command = ['--yes', '--prefer-offline', `--package=${name}@${oldest}`, '--', 'node', '-p', 'process.execPath']
  const { status, stdout, stderr, error } = spawnSync('npx', command, { encoding: 'utf8', shell: platform === 'win32' })
  if (status !== 0) throw new Error(`Capacitor needs Node ${oldest} or later, and npm could not provide it.\n${error ?? stderr}`)
  return stdout.trim()
}
