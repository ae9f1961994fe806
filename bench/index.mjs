// npm run bench
import { installBrowser, installDependencies } from '../scripts/setup.mjs'

installDependencies()
if (!installBrowser()) process.exit(1)
/**
 * Imported dynamically, because a static import would be resolved before the installation.
 */
const { tsImport } = await import('tsx/esm/api')
await tsImport('./run.ts', import.meta.url)
