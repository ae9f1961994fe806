import postcss, { type Plugin as StylePlugin } from 'postcss'
import type { Plugin } from 'vite'
import { polyfills, styleFallbacks } from './fallbacks.ts'

const polyfillsId = '/@polyfills'

/** 'Array.prototype.at' becomes `"at" in Array.prototype`. */
const hasAll = Object.keys(polyfills).map(name => {
  const path = name.split('.')
  return `"${path.pop()}" in ${path.join('.') || 'window'}`
}).join(' && ')

/** After each declaration in `styleFallbacks`, adds a fallback rule for engines that don't support it. */
export const addStyleFallbacks: StylePlugin = {
  postcssPlugin: 'style-fallbacks',
  Once: root => void root.walkRules(rule => {
    for (const node of rule.nodes) {
      const declaration = node.type === 'decl' ? `${node.prop}: ${node.value}` : ''
      const fallback = styleFallbacks[declaration]
      if (!fallback) continue
      const added = postcss.parse(`@supports not (${declaration}) { ${rule.selector} { ${fallback} } }`)
      added.walk(each => void (each.source = rule.source))
      rule.after(added)
    }
  }),
}

/** Gives old phones their polyfills and style fallbacks. New phones run one short test and load nothing more. */
export function oldPhones(): Plugin {
  let building = false
  return {
    name: 'old-phones',
    config: () => ({ css: { postcss: { plugins: [addStyleFallbacks] } } }),
    configResolved: ({ command }) => void (building = command === 'build'),
    buildStart() {
      if (building) this.emitFile({ type: 'chunk', id: polyfillsId, name: 'polyfills' })
    },
    resolveId: { filter: { id: /^\/@polyfills$/ }, handler: id => id },
    load: { filter: { id: /^\/@polyfills$/ }, handler: () => Object.values(polyfills).map(module => `import '${module}'`).join('\n') },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const chunk = Object.values(bundle).find(file => file.type === 'chunk' && file.facadeModuleId === polyfillsId)
        const file = chunk ? `/${chunk.fileName}` : polyfillsId
        // Modules that the parser finds run in document order, so this one runs before any of the client's or its libraries' code.
        // A script element that is appended instead would race with them.
        const loader = `<script>if (!(${hasAll})) document.write('<script type=module src=${file}><\\/script>')</script>`
        // Not at the top of the head: the charset has to stay within the first kilobyte.
        return html.replace('<script type="module"', first => `${loader}\n    ${first}`)
      },
    },
  }
}
