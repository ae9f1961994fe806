import { chromium, type Browser } from 'playwright-core'
import { findChromium } from '../scripts/setup.mjs'

let browser: Promise<Browser> | undefined

/** The browser of this worker, which ends with it; each client gets a context of its own in it. */
export const openBrowser = () => browser ??= chromium.launch({
  executablePath: findChromium(),
  args: ['--disable-gpu', '--disable-quic', '--js-flags=--expose-gc'],
})
