import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { expect, it } from 'vitest'
import { iconNames } from '../../pictures'
import { orderOf } from '../../pictures/address'
import { glyphOf } from '../../pictures/glyphs'
import { seedTemplates } from '.'
import { customPages } from './parts'

const templates = seedTemplates()

/** Every object inside a template's settings. */
const objectsIn = (value: unknown): Record<string, unknown>[] =>
  (value && typeof value === 'object' ? [value as Record<string, unknown>, ...Object.values(value).flatMap(objectsIn)] : [])

/** Follows the links from the home page and the tab bar, through all templates that they lead to. */
function followLinks() {
  const visited = new Set(['16', 'tabBar'])
  const pages = new Set<string>()
  for (const name of visited) {
    for (const { type, url, params } of objectsIn(templates[name])) {
      if (type !== 0 || typeof url !== 'string') continue
      pages.add(url.split('?')[0]!)
      if (url === '/pages/mine/mine') visited.add('17')
      if (url === '/pages/custom/custom') visited.add(`8/${(params as { template_id: number }).template_id}`)
    }
  }
  return { visited: [...visited], pages: [...pages] }
}

const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).map(file => `src/${file.replaceAll('\\', '/')}`)
/** Pages are the components in `routes/` whose name begins in lower case. */
const allPages = sources.flatMap(file => /^src\/routes(\/\w+\/\w+\/[a-z]\w*)\.vue$/.exec(file)?.[1] ?? [])
const packageOf = (page: string) => page.split('/')[1]

/**
 * The given pages and all pages reachable from them: those whose address appears in a page's file, or in a feature file that it imports.
 */
function reachedFrom(pages: string[], files: string[]): string[] {
  const fileOf = (page: string) => `src/routes${page}.vue`
  const read = new Set([...pages.map(fileOf), ...files])
  for (const file of read) {
    const source = readFileSync(file, 'utf8')
    for (const [, page] of source.matchAll(/['"`](\/\w+\/\w+\/\w+)['"`?]/g)) if (allPages.includes(page!)) read.add(fileOf(page!))
    for (const [, path] of source.matchAll(/from '((?:\.|@\/shared)[^']*)'/g)) {
      const stem = path!.startsWith('@') ? path!.replace('@', 'src') : posix.join(posix.dirname(file), path!)
      const imported = [`${stem}.ts`, stem].find(each => /\.(ts|vue)$/.test(each) && existsSync(each))
      if (imported) read.add(imported)
    }
  }
  return allPages.filter(page => read.has(fileOf(page)))
}

it('links to every vertical, and only to pages and templates that exist', () => {
  const { visited, pages } = followLinks()
  expect(pages.filter(page => !allPages.includes(page))).toEqual([])
  const custom = Object.entries(customPages).filter(([name]) => name !== 'listBlocks').map(([, id]) => `8/${id}`)
  expect(visited.toSorted()).toEqual(['16', '17', 'tabBar', ...custom].toSorted())
  expect(new Set(pages.map(packageOf))).toEqual(new Set(allPages.map(packageOf)))
})

it('links to every page that no other page opens', () => {
  const everywhere = sources.filter(file => /^src\/(common|designer\/blocks|kits|stack)\/(?!.*(test|samples)\.ts).*\.(ts|vue)$/.test(file))
  /** Opened by an address that is built at run time. */
  const computed = new RegExp(`^/(${[
    '(integral|tourism)/(ifylist|search|order)/', 'sansan/exchange/', 'sansan/renzhong/(details|confirmOrder)$',
    'task/unionTask/(release|deliver|buy|take|takeout)$',
  ].join('|')})`)
  /** Opened at start-up, from outside the client, or by developers. */
  const entries = ['/pages/index/guide', '/hetero/alipay/alipay', '/map/share/index', '/pages/developers/developers']
  const reached = reachedFrom([...followLinks().pages, ...allPages.filter(page => computed.test(page))], everywhere)
  expect(allPages.filter(page => !reached.includes(page) && !entries.includes(page))).toEqual([])
})

it('gives every element a unique id, and every button an icon that exists', () => {
  const ids = Object.values(templates).flatMap(({ elements }) => elements.map(({ id }) => id))
  expect(ids.filter((id, index) => ids.indexOf(id) !== index)).toEqual([])
  const icons = objectsIn(templates).map(({ url }) => orderOf(String(url))).flatMap(order => (order?.what === 'icon' ? String(order.details[0]) : []))
  expect(icons.length).toBeGreaterThan(100)
  expect(icons.filter(name => !iconNames.includes(name) && !glyphOf(name))).toEqual([])
})
