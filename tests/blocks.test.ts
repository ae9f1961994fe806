import { expect, test } from 'vitest'
import type { Template } from '../backend/seed/templates'
import { openClient, type Client, type ClientOptions } from './client'

const files = import.meta.glob<Record<string, object[]>>('../src/designer/blocks/*/samples.ts', { eager: true, import: 'default' })
/** Each block with the settings that the backend's designer offers for it, and no others. */
const samples = Object.fromEntries(Object.values(files).flatMap(Object.entries<object[]>).map(([key, [settings]]) => [key, settings!]))

const template = (...elements: { key: string; data: object }[]) =>
  ({ global: {}, elements: elements.map((element, index) => ({ id: 9000 + index, ...element })) }) as unknown as Template

/**
 * Looks at every text and picture on the top page. Lists what is wrong: a block without any, texts that touch the screen's edge, and what
 * is covered by something else or by the phone's status bar.
 */
const faultsOf = (client: Client) => client.page.evaluate(() => {
  const page = [...document.querySelectorAll('.page:not(.covered)')].at(-1)!
  if (page.querySelector('.waiting') || !page.textContent!.includes('↑')) return ['it is still loading']
  const bottom = (page.querySelector('nav')?.getBoundingClientRect().top ?? innerHeight) - 1
  const statusBar = Number.parseFloat(document.documentElement.style.getPropertyValue('--status-bar'))

  const textIn = (element: Element) => [...element.childNodes].find(node => node.nodeType === Node.TEXT_NODE && node.textContent!.trim())

  /** The part of a text or picture that no scroll area clips. */
  function visiblePart(element: Element) {
    const range = document.createRange()
    range.selectNode(textIn(element) ?? element)
    const whole = range.getBoundingClientRect()
    const part = { left: whole.left, right: whole.right, top: whole.top, bottom: Math.min(whole.bottom, bottom) }
    for (let outer = element.parentElement; outer && outer !== page; outer = outer.parentElement) {
      if (getComputedStyle(outer).overflow === 'visible') continue
      const area = outer.getBoundingClientRect()
      part.left = Math.max(part.left, area.left)
      part.right = Math.min(part.right, area.right)
      part.top = Math.max(part.top, area.top)
      part.bottom = Math.min(part.bottom, area.bottom)
    }
    const shows = part.right - part.left > 4 && part.bottom - part.top > 4 && getComputedStyle(element).visibility === 'visible'
    return shows ? { ...part, cut: part.left > whole.left + 1 || part.right < whole.right - 1 } : undefined
  }

  const hasContent = (element: Element) => element.matches('img, .van-icon, .own-icon') || textIn(element)
  const parts = [...page.querySelectorAll('*')].filter(element => hasContent(element) && !element.closest('nav')).flatMap(element => {
    const box = visiblePart(element)
    return box ? [{ element, box, name: element.textContent!.trim() || element.className || element.tagName }] : []
  })

  // Blocks fill in steps: a page is complete if it hasn't changed since the last look.
  const state = parts.map(({ box, name }) => `${name} ${box.top}`).join()
  if (page.getAttribute('data-state') !== state) {
    page.setAttribute('data-state', state)
    return ['it is still changing']
  }

  const faults = new Set<string>()
  let [content, end] = [0, statusBar]
  for (const { element, box, name } of parts) {
    if (name.startsWith('↑')) {
      if (!content && box.top < end + 10) faults.add(`${name} shows nothing`)
      content = 0
      end = box.bottom
    } else content++
    if (box.top < statusBar) faults.add(`${name} is under the status bar`)
    if (!element.matches('img') && !box.cut && (box.left < 4 || box.right > innerWidth - 4)) faults.add(`${name} touches the edge`)
    for (let y = box.top + 2; y < box.bottom; y += 8) {
      const hit = document.elementFromPoint((box.left + box.right) / 2, y)
      const own = element.closest('button, [role=link], .carousel') ?? element
      if (hit && !own.contains(hit) && !hit.contains(element)) faults.add(`${name} is covered by ${hit.className || hit.tagName}`)
    }
  }
  return [...faults]
})

/** A page with these blocks, each followed by its name. */
const pageOf = (...keys: string[]) => template(...keys.flatMap(key =>
  [{ key, data: samples[key]! }, { key: 'RichText', data: { content: { content: `<p>↑${key}</p>` } } }]))

/** Opens a client on a phone with a status bar. */
async function openPhone(options: ClientOptions) {
  const client = await openClient({ signedIn: true, stored: { lat: 30.27, lng: 120.15 }, ...options })
  await client.page.evaluate(() => document.documentElement.style.setProperty('--status-bar', '30px'))
  return client
}

/** These take so little space that one page shows them all. Every other block gets a page of its own. */
const small = [
  'ButtonGroup', 'CategoryButtonGroup', 'DataButtonMpGroup', 'ImageSlider', 'Rubik', 'TitleBar', 'Notice', 'ListNav', 'RichText', 'Blank',
]
/** The operator's tab bar leads to this page, so that it needs no back button. */
const custom = '/pages/custom/custom?params={"template_id":2}'

test('each block shows with its own settings, without a header above it, and covers nothing', async () => {
  const { FrontHeadA, O2ONav, CustomHead, PersonalCenterHead, ImageSlider3D, AdWindow, ...blocks } = samples
  const pages = [small, ...Object.keys(blocks).filter(key => !small.includes(key)).map(key => [key])]
  const client = await openPhone({ at: '/pages/about/about' })
  for (const keys of pages) {
    client.backend.books.templates['8/2'] = pageOf(...keys)
    await client.page.setViewportSize({ width: 375, height: keys === small ? 1800 : 812 })
    await client.go(`${custom}&of=${keys[0]}`)
    await client.see(`↑${keys[0]}`)
    await expect.poll(() => faultsOf(client), { interval: 150, message: keys.join() }).toEqual([])
  }
})

test.each([
  ['/pages/index/index', '16', 'FrontHeadA', 'ImageSlider3D'],
  ['/pages/index/index', '16', 'O2ONav'],
  ['/pages/mine/mine', '17', 'PersonalCenterHead'],
  [custom, '8/2', 'CustomHead'],
])('a header shows with its own settings and covers nothing: %s, template %s, %s', async (at, name, ...keys) => {
  const client = await openPhone({ at, prepare: ({ books }) => (books.templates[name] = pageOf(...keys)) })
  await expect.poll(() => faultsOf(client), { interval: 150 }).toEqual([])
})
