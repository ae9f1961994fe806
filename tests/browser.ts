import { chromium, type Browser } from 'playwright-core'
import { findChromium } from '../scripts/setup.mjs'

let browser: Promise<Browser> | undefined

/** One browser per worker, which exits with the worker. Each client gets its own context in it. */
export const openBrowser = () => browser ??= chromium.launch({
  executablePath: findChromium(),
  args: ['--disable-gpu', '--disable-quic', '--js-flags=--expose-gc'],
})
