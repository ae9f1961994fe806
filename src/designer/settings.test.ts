import { expect, it } from 'vitest'
import { menuHome } from '../../backend/seed/templates'
import { tabBar } from '../../backend/seed/templates/tabBar'
import { readCategoryMenu } from '../routes/pages/index/categoryMenu'
import { storage } from '../phone/storage'
import { createPage } from '../stack/page'
import goods from './blocks/goods/samples'
import { readSlideMenu } from './slideMenu'
import { tabBarOn } from './tabBar'

type Json = Record<string | number, unknown>

/** Copies of the settings, each with one value replaced by what some backends send for "nothing". */
function* incomplete(settings: Json): Generator<[string, string]> {
  const text = JSON.stringify(settings)
  function* paths(value: unknown, path: string[] = []): Generator<string[]> {
    if (path.length) yield path
    if (value && typeof value === 'object') for (const [name, part] of Object.entries(value)) yield* paths(part, [...path, name])
  }
  for (const path of paths(settings)) {
    for (const nothing of [null, '', []]) {
      const copy = JSON.parse(text) as Json
      const holder = path.slice(0, -1).reduce((part, name) => part[name] as Json, copy)
      holder[path.at(-1)!] = nothing
      yield [`${path.join('.')} = ${JSON.stringify(nothing)}`, JSON.stringify(copy)]
    }
  }
}

const mine = createPage('/pages/mine/mine', {}, false)
const readTabBar = (data: string) => {
  storage.set('platformBar', JSON.parse(data))
  return tabBarOn(mine)
}

it.each([
  ['the category menu', readCategoryMenu, menuHome().elements.find(({ key }) => key === 'CategoryMenu')!.data, { more: { event: 1 } }],
  ['the slide menu', readSlideMenu, goods.SlideCategoryMenu[0]!, { menuTab: { bold: true } }],
  ['the tab bar', readTabBar, tabBar().global, { tabIndex: 3 }],
] as const)('reads %s whatever is missing in its settings', (_, read, settings, whole) => {
  expect(read(JSON.stringify(settings))).toMatchObject(whole)
  const broken = [...incomplete(settings as Json)].flatMap(([change, data]) => {
    try {
      read(data)
      return []
    } catch (error) {
      return [`${change}: ${error}`]
    }
  })
  expect(broken).toEqual([])
})
