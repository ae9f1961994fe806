// @vitest-environment happy-dom
import { createApp, defineComponent, h, nextTick, ref } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { back, backKey, livingPages, push, relaunch, renewPages, replace, stack, switchTab, toBackground, toForeground, whenStill } from './stack'
import { onForeground, onPageBack, onPageHide, onPageLoad, onPageShow, onPageUnload, usePage, usePageTimer } from './page'
import { showPagesOf } from './pages'
import PageStack from './PageStack.vue'
import { question } from './question'

const told: string[] = []
const staysOpen = ref(false)

/** A page that records its lifecycle events under the `name` in its query. */
const Witness = defineComponent(() => {
  const page = usePage()
  const tell = (what: string) => () => void told.push(`${page.query.text('name') || page.route} ${what}`)
  const taps = ref(0)
  const later = usePageTimer()
  onPageLoad(query => void told.push(`${query.text('name') || page.route} load`))
  onPageShow(tell('show'))
  onPageHide(tell('hide'))
  onPageUnload(tell('unload'))
  onForeground(tell('foreground'))
  onPageBack(() => staysOpen.value)
  return () => h('button', {
    class: page.query.text('name'), onClick: () => (taps.value++, later(0, tell('timer'))),
  }, taps.value)
})

showPagesOf(async route => {
  if (route.startsWith('hangs/')) await new Promise(() => {})
  return route.startsWith('none/') ? undefined : Witness
})
vi.stubGlobal('matchMedia', () => ({ matches: true }))
vi.stubGlobal('ResizeObserver', class { observe() {} disconnect() {} })

const home = '/pages/index/index'
const mine = '/pages/mine/mine'
const named = (name: string) => `/pages/order/list?name=${name}`
const tap = (name: string) => document.querySelector<HTMLElement>(`.${name}`)!.click()
const hear = () => told.splice(0)
const routes = () => stack.value.map(page => page.query.text('name') || page.route)

let app: ReturnType<typeof createApp>
beforeEach(async () => {
  document.body.innerHTML = '<div id="app"></div>'
  app = createApp(PageStack)
  app.mount('#app')
  await relaunch(home)
  hear()
})
afterEach(async () => {
  await whenStill()
  app.unmount()
})

it('hides the old page before the new one shows, and unloads a closed page without hiding it', async () => {
  await push(named('a'))
  expect(hear()).toEqual(['pages/index/index hide', 'a load', 'a show'])
  await replace(named('b'))
  expect(hear()).toEqual(['a unload', 'b load', 'b show'])
  await back()
  expect(hear()).toEqual(['b unload', 'pages/index/index show'])
})

it('opens other pages after waiting for one whose file hangs', async () => {
  const complaint = vi.spyOn(console, 'error').mockReturnValue()
  vi.useFakeTimers()
  const opened = [push('/hangs/page'), push(named('a'))]
  await vi.advanceTimersByTimeAsync(16_000)
  vi.useRealTimers()
  expect([await Promise.all(opened), routes()]).toEqual([[false, true], ['pages/index/index', 'a']])
  complaint.mockRestore()
})

it('keeps separate state for two pages of the same route', async () => {
  await push(named('a'))
  tap('a')
  await push(named('b'))
  await back()
  expect(document.querySelector('.a')?.textContent).toBe('1')
  expect(document.querySelector('.b')).toBeNull()
})

it('keeps tab pages alive until a relaunch', async () => {
  const first = stack.value[0]
  await push(named('a'))
  await switchTab(mine)
  expect(routes()).toEqual(['pages/mine/mine'])
  hear()
  await switchTab(home)
  expect(stack.value).toEqual([first])
  expect(hear()).toEqual(['pages/mine/mine hide', 'pages/index/index show'])
  await relaunch(named('b'))
  expect(hear()).toEqual(['pages/index/index unload', 'pages/mine/mine unload', 'b load', 'b show'])
  expect(livingPages).toHaveLength(1)
})

it('opens a page once for two quick taps, and nothing for an unknown route', async () => {
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {})
  await Promise.all([push(named('a')), push(named('a')), push('/none/at/all')])
  expect(routes()).toEqual(['pages/index/index', 'a'])
  expect(complaint).toHaveBeenCalledOnce()
  complaint.mockRestore()
})

it('goes back on the back key unless the page prevents it, and exits from a tab page', async () => {
  await push(named('a'))
  staysOpen.value = true
  expect([await backKey(), routes().length]).toEqual([true, 2])
  staysOpen.value = false
  expect([await backKey(), routes().length]).toEqual([true, 1])
  expect(await backKey()).toBe(false)
  await relaunch(named('alone'))
  expect([await backKey(), routes()]).toEqual([true, ['pages/index/index']])
})

it('closes one pop-up with one press, the newest first', async () => {
  const asked: string[] = []
  const listen = (name: string, answer: boolean) => () => (asked.push(name), answer)
  await push(named('a'))
  stack.value[1]!.hooks.back = new Set([listen('page', false), listen('sheet', true), listen('dialog', true)])
  await backKey()
  expect([asked, routes().length]).toEqual([['dialog'], 2])
})

it('keeps a dialog on its page, under later pages, until a button, the back key or closing the page ends it', async () => {
  await push(named('a'))
  const page = stack.value[1]!
  const answers = [question(page, { text: '删除?' }), question(page, { text: '请更新', cancel: false }), question(page, { text: '退出?' })]
  const shown = () => [...document.querySelectorAll('[role=alertdialog]')].map(each => each.textContent?.trim())
  await push(named('b'))
  expect([shown().length, document.querySelector('.covered [role=alertdialog]') !== null]).toEqual([1, true])
  await back()
  await backKey()
  await expect(answers[0]).resolves.toBeUndefined()

  await backKey()
  expect([routes().length, page.questions.value[0]?.text]).toEqual([2, '请更新'])
  await nextTick()
  ;[...document.querySelectorAll<HTMLElement>('[role=alertdialog] [type=submit]')].at(-1)!.click()
  await expect(answers[1]).resolves.toBe(true)
  await back()
  await expect(answers[2]).resolves.toBeUndefined()
  await expect(question(page, { text: '太晚' })).resolves.toBeUndefined()
})

it('hides and shows the top page when the client goes to the background and returns', async () => {
  toBackground()
  toForeground()
  expect(hear()).toEqual(['hide', 'show', 'foreground'].map(what => `pages/index/index ${what}`))
})

it('runs a timer that was due in the background when the client returns', async () => {
  await push(named('a'))
  tap('a')
  toBackground()
  await new Promise(resolve => setTimeout(resolve, 5))
  expect(hear()).not.toContain('a timer')
  toForeground()
  expect(hear()).toContain('a timer')
})

it('drops a page\'s timer once another page covers it', async () => {
  await push(named('a'))
  tap('a')
  await push(named('b'))
  hear()
  await new Promise(resolve => setTimeout(resolve, 5))
  expect(hear()).toEqual([])
})

it('renews the top page at once, and those below when they show again', async () => {
  await push(named('a'))
  await push(named('b'))
  hear()
  renewPages()
  expect(hear()).toEqual(['b show', 'b foreground'])
  await back()
  await push(named('c'))
  await back()
  expect(hear()).toEqual(['b unload', 'a show', 'a foreground', 'a hide', 'c load', 'c show', 'c unload', 'a show'])
})
