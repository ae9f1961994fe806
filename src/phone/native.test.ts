// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'

const native: Record<string, Record<string, unknown>> = {}

beforeAll(() => {
  vi.stubGlobal('__PHONE__', true)
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.doMock('@capacitor/core', () => ({
    Capacitor: { isPluginAvailable: (name: string) => name in native, getPlatform: () => 'android' },
    // Like a real plugin proxy, it returns a function for every property, including "then".
    registerPlugin: (name: string) => new Proxy({}, {
      get: (_, method: string) => native[name]![method] ?? (async () => Promise.reject(new Error(`${method} is not implemented`))),
    }),
  }))
})
beforeEach(() => Object.keys(native).forEach(name => delete native[name]))

const weChatOrder = { partnerid: 19, prepayid: 'p', package: 'Sign=WXPay', noncestr: 'n', timestamp: 1700000000, sign: 's' }

it('reports missing plugins as unavailable, and tells cancellations from failures', async () => {
  const [{ payment }, { weChat }, { taobao }, { signIn }] =
    await Promise.all([import('./payment'), import('./weChat'), import('./taobao'), import('./signIn')])

  expect(await payment.pay('alipay', 'signed')).toEqual({ errMsg: 'requestPayment:fail' })
  expect(await weChat.services()).toEqual([])
  expect(await taobao.init()).toBe(false)
  expect(await signIn.weChat()).toEqual({ errCode: -1 })

  native.Alipay = { pay: async () => ({ resultStatus: '6001' }) }
  // Android reports an error code, iOS only a message.
  const refuse = (error: object) => async () => Promise.reject(error)
  native.CapacitorWechat = {
    isInstalled: async () => ({ installed: true }),
    auth: refuse({ code: '-2' }),
    sendPaymentRequest: async ({ sign }: { sign: string }) => {
      if (sign !== 'right') throw new Error(sign)
    },
  }
  expect(await payment.pay('alipay', 'signed')).toEqual({ errMsg: 'requestPayment:fail cancel' })
  const signed = (sign: string) => payment.pay('wxpay', { ...weChatOrder, sign })
  expect(await signed('right')).toEqual({ errMsg: 'requestPayment:ok' })
  expect(await signed('User cancelled the WeChat operation.')).toEqual({ errMsg: 'requestPayment:fail cancel' })
  expect(await signed('wrong')).toEqual({ errMsg: 'requestPayment:fail' })
  expect(await weChat.services()).toEqual([{ id: 'weixin' }])
  expect(await weChat.launchMiniProgram({ id: 'gh_1', path: '', type: 0 })).toBe(false)
  expect(await signIn.weChat()).toEqual({ errCode: -2 })
})

const camelCase = { partnerId: '19', prepayId: 'p', package: 'Sign=WXPay', nonceStr: 'n', timeStamp: '1700000000' }

it.each([
  ['in camel case', { ...camelCase, signType: 'MD5', paySign: 's' }, true],
  ['as JSON text', JSON.stringify(weChatOrder), true],
  ['without a time stamp', { ...weChatOrder, timestamp: undefined }, false],
  ['with an empty partner', { ...weChatOrder, partnerid: null }, false],
  ['that is no record', 'signed', false],
])('passes only complete orders to WeChat: an order %s', async (_, order, complete) => {
  const sendPaymentRequest = vi.fn(async () => {})
  native.CapacitorWechat = { sendPaymentRequest }
  const answer = await (await import('./payment')).payment.pay('wxpay', order)
  expect(sendPaymentRequest.mock.calls).toEqual(complete ? [[{ ...camelCase, sign: 's' }]] : [])
  expect(answer).toEqual(complete ? { errMsg: 'requestPayment:ok' } : { errMsg: 'requestPayment:fail', reason: expect.stringContaining('参数不完整') })
})

it.each([
  ['the network', [40], 40, false],
  ['satellites where the network is too rough', [3000, 8], 8, false],
  ['a rough position rather than none', [3000, 'timeout'], 3000, false],
  ['nothing after two timeouts', ['timeout', 'timeout'], undefined, false],
  ['the plugin where the web view fails', ['failed', 'failed'], 5, true],
])('locates an Android phone by %s', async (_, answers, accuracy, asksPlugin) => {
  const getCurrentPosition = vi.fn(async () => ({ coords: { accuracy: 5 } }))
  vi.doMock('@capacitor/geolocation', () => ({ Geolocation: { getCurrentPosition } }))
  vi.doMock('./gcj02', () => ({ toGcj02: (position: object) => position }))
  const left = answers.map(answer => (typeof answer === 'number' ? { accuracy: answer } : answer))
  vi.doMock('./webPosition', () => ({ webPosition: async () => left.shift() }))
  vi.resetModules()
  expect(await (await import('./location')).location.locate()).toEqual(accuracy ? { accuracy } : null)
  expect(getCurrentPosition).toHaveBeenCalledTimes(Number(asksPlugin))
})

it.each([
  ['granted', 'granted', 1, 0],
  ['prompt', 'granted', 1, 1],
  ['prompt', 'prompt-with-rationale', 0, 1],
  ['prompt-with-rationale', 'denied', -1, 1],
  ['denied', 'denied', -1, 1],
  ['denied', 'granted', 1, 1],
])('maps a permission that was %s and becomes %s to %i', async (before, after, answer, asked) => {
  const requestPermissions = vi.fn(async () => ({ location: after }))
  vi.doMock('@capacitor/geolocation', () => ({
    Geolocation: { checkPermissions: async () => ({ location: before }), requestPermissions },
  }))
  vi.resetModules()
  const { permissions } = await import('./permissions')
  expect(await permissions.request('android.permission.ACCESS_FINE_LOCATION')).toBe(answer)
  expect(requestPermissions).toHaveBeenCalledTimes(asked)
})

it('shows a web page in a native view until the client or the user closes it', async () => {
  const listeners = new Map<string, (event: { id: string }) => void>()
  const tell = (name: string, id = 'site') => listeners.get(name)!({ id })
  const view = {
    addListener: async (name: string, listener: () => void) => listeners.set(name, listener),
    removeAllListeners: async () => listeners.clear(),
    openWebView: vi.fn(async () => {}),
    executeScript: vi.fn(async () => {}),
    close: vi.fn(async () => {}),
  }
  vi.doMock('@capgo/inappbrowser', () => ({ InAppBrowser: view }))
  vi.resetModules()
  const { openWebPage } = await import('./webPage')
  const [closed, failed] = [vi.fn(), vi.fn()]
  const open = () => openWebPage('https://a.cn/x', document.body, { loaded: run => run('free()'), failed, closed })

  const close = open()
  await expect.poll(() => view.openWebView).toHaveBeenCalledWith(expect.objectContaining({ url: 'https://a.cn/x' }))
  tell('browserPageLoaded')
  expect(view.executeScript).toHaveBeenCalledWith({ code: 'free()' })
  close()
  await expect.poll(() => view.close).toHaveBeenCalledTimes(1)
  expect(closed).not.toHaveBeenCalled()

  const closeAgain = open()
  await expect.poll(() => view.openWebView).toHaveBeenCalledTimes(2)
  // A picture that fails to load must not count as a failed page.
  for (const dead of [false, true]) {
    vi.stubGlobal('fetch', async () => (dead ? Promise.reject(new TypeError('Failed to fetch')) : new Response()))
    tell('pageLoadError')
    await expect.poll(() => failed).toHaveBeenCalledTimes(Number(dead))
  }
  // A window that the site opened doesn't take the site with it.
  for (const event of ['popupWindowOpened', 'closeEvent']) tell(event, 'popup')
  expect(closed).not.toHaveBeenCalled()
  tell('popupWindowOpened', 'another')
  tell('closeEvent')
  closeAgain()
  await expect.poll(() => view.close.mock.calls.slice(1)).toEqual([[{ id: 'another' }], []])
  expect(closed).toHaveBeenCalledTimes(1)
})
