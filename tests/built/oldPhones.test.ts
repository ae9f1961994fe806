import { basename } from 'node:path'
import { expect, test } from 'vitest'
import { checkBuilt, readFiles } from '../../scripts/oldPhones/check'

const folder = process.env.CLIENT_FOLDER ?? 'dist/browser'

test('the built client, its libraries included, uses nothing that the oldest phones lack', () => {
  // The polyfills themselves probe for all sorts of features.
  const files = Object.entries(readFiles(folder)).filter(([file]) => !basename(file).startsWith('polyfills-'))
  expect(files.length).toBeGreaterThan(100)
  const findings = checkBuilt(Object.fromEntries(files)).map(({ file, feature, problem }) => `${basename(file)}: "${feature}" ${problem}`)
  expect([...new Set(findings)], `
    If \`npm test -- compat\` is green, a library uses this, or the build has dropped a fallback declaration (use @supports then).
    For a library, add it to \`polyfills\` or \`unreachedInLibraries\` in scripts/oldPhones/fallbacks.ts.
  `).toEqual([])
})
