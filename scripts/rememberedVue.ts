import { createHash } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import vue from '@vitejs/plugin-vue'
import type { Plugin } from 'vite'
import * as compiler from 'vue/compiler-sfc'
import { root } from './setup.mjs'

const folder = join(root, '.cache/components')
const hash = (...texts: string[]) => createHash('md5').update(texts.join('\0')).digest('hex')
const hashOf = (file: string) => hash(readFileSync(file, 'utf8'))

interface Remembered {
  source: string
  /** The files that the types of a component's props come from. */
  types: [file: string, hash: string][]
  result: unknown
}

/** The Vue plugin with a cache: compiles only the components changed since the last build, to speed up local journey runs. */
export function rememberedVue(): Plugin {
  const types = new Map<string, string[]>()
  const plugin = vue({
    compiler: {
      ...compiler,
      compileScript(component, options) {
        const script = compiler.compileScript(component, options)
        types.set(component.filename, script.deps ?? [])
        return script
      },
    },
  })
  const tools = hashOf(join(root, 'package-lock.json'))
  mkdirSync(folder, { recursive: true })

  async function remember(step: string, id: string, text: string, work: () => unknown) {
    const file = join(folder, `${hash(step, id)}.json`)
    const source = hash(text, tools)
    const last = read(file)
    if (last?.source === source && last.types.every(([type, was]) => hashOf(type) === was)) return last.result
    const result = await work()
    const kept: Remembered = { source, types: (types.get(id) ?? []).map(type => [type, hashOf(type)]), result }
    writeFileSync(file, JSON.stringify(kept))
    return result
  }

  // Vite loads a component's styles as separate modules, extracted from its file.
  const { load, transform } = plugin as unknown as Record<'load' | 'transform', { handler: (...input: string[]) => unknown }>
  const [cut, compile] = [load.handler, transform.handler]
  load.handler = function (id, ...rest) {
    const [component, query] = id.split('?')
    return query ? remember('cut', id, readFileSync(component!, 'utf8'), () => cut.call(this, id, ...rest)) : cut.call(this, id, ...rest)
  }
  transform.handler = function (code, id, ...rest) {
    return remember('compile', id!, code!, () => compile.call(this, code!, id!, ...rest))
  }
  return plugin
}

function read(file: string): Remembered | undefined {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    return undefined // Not cached yet, or another build is writing it.
  }
}
