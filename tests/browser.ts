import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { findChromium } from '../scripts/setup.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    browser: string
  }
}

/** One browser for all test files; each client gets a context of its own in it. */
export default async function startBrowser(project: TestProject) {
  const server = await chromium.launchServer({
    executablePath: findChromium(),
    args: ['--disable-gpu', '--disable-quic', '--js-flags=--expose-gc'],
  })
  project.provide('browser', server.wsEndpoint())
  return () => server.close()
}
