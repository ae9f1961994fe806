import { readFileSync } from 'node:fs'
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
