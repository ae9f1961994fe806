import type { BrowserContext } from 'playwright-core'
import { children, data, lacks } from '../scripts/oldPhones/support'

/** All globals and members missing from one of the oldest supported engines, as paths: ['Array', 'at']. */
const missing = [data.javascript.builtins, data.api].flatMap(children).flatMap(([owner, feature]) => (lacks(feature)
  ? [[owner]]
  : children(feature).filter(([, member]) => lacks(member)).map(([name]) => [owner, name])))

function remove(paths: string[][]) {
  for (const [owner, member] of paths) {
    const found = Reflect.get(window, owner!)
    if (!member) Reflect.deleteProperty(window, owner!)
    else if (member.endsWith('_static')) Reflect.deleteProperty(found ?? {}, member.replace('_static', ''))
    else for (const holder of [found, found?.prototype, owner === 'Window' && window]) if (holder) Reflect.deleteProperty(holder, member)
  }
}

/** CSS features can't be removed from an engine, but it treats a misspelt one as unsupported, in `@supports` too. */
const misspell = (css: string) => css
  .replace(/(?<=:)has\(|color-mix\(|(?<=\d)(cq[iwhb]|dvh)\b|(?<=overflow-wrap: ?)anywhere/g, 'x$&')
  .replace(/(?<=[{;(]\s*)(translate|scale|rotate|contain|container-type|content-visibility|text-wrap):/g, 'x$&')

export const removeNewScriptFeatures = (context: BrowserContext) => context.addInitScript(remove, missing)

/** Removes from the current Chromium the features that the oldest supported phones lack. */
export async function removeNewFeatures(context: BrowserContext) {
  await removeNewScriptFeatures(context)
  await context.route('**/assets/*.css', async route => {
    const css = await (await fetch(route.request().url())).text()
    await route.fulfill({ contentType: 'text/css', body: misspell(css) })
  })
}
