import { readFileSync, writeFileSync } from 'node:fs'

/** Edits a generated file. Throws if a pattern isn't found: a newer template may have changed it. */
export function edit(file: string, ...changes: [from: string | RegExp, to: string][]) {
  let text = readFileSync(file, 'utf8')
  for (const [from, to] of changes) {
    if (typeof from === 'string' ? !text.includes(from) : text.search(from) < 0) throw new Error(`${file} has no ${from}`)
    text = text.replace(from, () => to)
  }
  writeFileSync(file, text)
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
export const xml = (text: string) => text.replace(/[&<>"]/g, sign => entities[sign]!)
