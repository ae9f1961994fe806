import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { expect, test } from 'vitest'

const folder = process.env.CLIENT_FOLDER ?? 'dist/browser'

test('the start-up scripts and styles stay within their size budget', () => {
  const files = [...readFileSync(join(folder, 'index.html'), 'utf8').matchAll(/(?:src|href)="(\/[^"]+\.(js|css))"/g)]
  const kilobytes = (type: string) => files
    .filter(([, , ending]) => ending === type)
    .reduce((sum, [, file]) => sum + gzipSync(readFileSync(join(folder, file!))).length / 1000, 0)
  expect(kilobytes('js')).toBeGreaterThan(10)
  expect(kilobytes('js')).toBeLessThan(85)
  expect(kilobytes('css')).toBeLessThan(10)
})

test('the libraries are still taken apart: an update could undo that without an error', () => {
  const files = readdirSync(join(folder, 'assets'))
  const filesWith = (ending: string, text: string) =>
    files.filter(file => file.endsWith(ending) && readFileSync(join(folder, 'assets', file), 'utf8').includes(text))
  expect(files).toEqual(expect.arrayContaining([
    expect.stringMatching(/^kit-icons-.+\.woff2$/), expect.stringMatching(/^home-.+\.js$/), expect.stringMatching(/^home-.+\.css$/),
  ]))
  expect(filesWith('.css', 'data:font')).toEqual([])
  expect(filesWith('.js', 'visibleOptionNum')).toHaveLength(1) // The picker,
  expect(filesWith('.js', 'nextStepText')).toEqual([]) // without its group.
})
