import { existsSync, readFileSync } from 'node:fs'
import { extname, join } from 'node:path'
import type { Route } from 'playwright-core'
import { startBackend } from '../../backend'
import { root } from '../../scripts/setup.mjs'
import { openBrowser } from '../browser'
import { longTimeouts, patience } from '../patience'
import { phoneScreen } from '../phone'
import { currentTest } from '../runner'
import { readPlugins, type System } from './plugins'

const origin = 'https://localhost'
const kinds: Record<string, string> = {
  '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css', '.svg': 'image/svg+xml', '.png': 'image/png', '.woff2': 'font/woff2',
}
const clientFolder = { android: 'android/app/src/main/assets/public', ios: 'ios/App/App/public' }

interface NativeCall {
  pluginId: string
  methodName: string
  callbackId: string
  options: Record<string, unknown>
}

interface NativeRequest {
  url: string
  method: string
  headers: Record<string, string>
  data?: unknown
  dataType: string
}

type Answer = unknown | ((options: never) => unknown)

/** The native results for a client's first start. */
const firstStart: Record<string, Answer> = {
  'Preferences.keys': { keys: [] },
  'StatusBar.getInfo': { visible: true, style: 'LIGHT', color: '#ffffff', overlays: true, height: 44 },
  'App.getInfo': { name: 'Veloria', id: 'com.veloria.client', version: '1.0.6', build: '5' },
  'Clipboard.read': { type: 'text/plain', value: '' },
  'Network.getStatus': { connected: true, connectionType: 'wifi' },
}

/** Runs in the page before the client, and installs the globals that the native side provides. */
function layBridge({ system, plugins }: { system: System; plugins: object[] }) {
  const page = window as unknown as Record<string, unknown> & { native: (call: string) => Promise<string | undefined> }
  page.WEBVIEW_SERVER_URL = 'https://localhost'
  page.Capacitor = { Plugins: {}, PluginHeaders: plugins }
  if (system === 'android') {
    const bridge = {
      onmessage: (_: { data: string }) => {},
      postMessage: (call: string) => void page.native(call).then(data => data && bridge.onmessage({ data })),
    }
    page.androidBridge = bridge
    page.CapacitorHttpAndroidInterface = { isEnabled: () => true }
  } else {
    const fromNative = (result: string) => (page.Capacitor as { fromNative: (result: unknown) => void }).fromNative(JSON.parse(result))
    const postMessage = (call: object) => void page.native(JSON.stringify(call)).then(result => result && fromNative(result))
    page.webkit = { messageHandlers: { bridge: { postMessage } } }
    page.CapacitorNativeConfig = { cookiesEnabled: false, httpEnabled: true }
  }
}

/** Runs in the page before the client, and adds settings to those that the package's own page assigns. */
function addSettings(added: Record<string, string>) {
  let settings = added
  Object.defineProperty(window, 'operatorSettings', { get: () => settings, set: own => void (settings = { ...added, ...own }) })
}

const bridgeCode = {
  android: 'android/capacitor/src/main/assets/native-bridge.js',
  ios: 'ios/Capacitor/Capacitor/assets/native-bridge.js',
}

/**
 * Runs a generated package in a browser, with the real bridge script between the client and a fake native side. The fake records calls, and
 * rejects those that the installed plugins don't define.
 */
export async function openPackage(folder: string, system: System, files: Record<string, string> = {}) {
  const backend = await startBackend()
  const context = await (await openBrowser()).newContext({ ...phoneScreen, ignoreHTTPSErrors: true })
  context.setDefaultTimeout(patience())
  const page = await context.newPage()
  const plugins = readPlugins(system)
  const calls: [call: string, options: Record<string, unknown>][] = []
  const faults: string[] = []
  const answers = { ...firstStart }
  const listeners = new Map<string, string[]>()

  currentTest().onTestFinished(async () => {
    // Requests still in flight will fail once the backend is closed.
    await context.unrouteAll({ behavior: 'ignoreErrors' })
    await context.close()
    await backend.close()
  })
  page.on('pageerror', error => faults.push(String(error.stack ?? error)))

  /** The stand-in puts its own URL in picture addresses; this replaces it with the package's image host. */
  const fromBackend = (text: string) => text.replaceAll(backend.url, 'https://images.veloria.example')
  const toBackend = (address: string) => backend.url + address.slice(new URL(address).origin.length)

  async function request({ url, method, headers, data, dataType }: NativeRequest) {
    let body = data as BodyInit | undefined
    if (dataType === 'formData') {
      const form = body = new FormData()
      for (const { key, value, type, contentType, fileName } of data as Record<string, string>[]) {
        if (type === 'string') form.append(key!, value!)
        else form.append(key!, new File([Buffer.from(value!, 'base64')], fileName!, { type: contentType }))
      }
      headers = Object.fromEntries(Object.entries(headers).filter(([name]) => name.toLowerCase() !== 'content-type'))
    }
    const reply = await fetch(toBackend(url), { method, headers, body })
    const text = fromBackend(await reply.text())
    const kind = reply.headers.get('content-type') ?? ''
    return { url, status: reply.status, headers: { 'Content-Type': kind }, data: kind.includes('json') ? JSON.parse(text) : text }
  }

  await page.exposeFunction('native', async (text: string) => {
    const { pluginId, methodName, callbackId, options } = JSON.parse(text) as NativeCall
    const call = `${pluginId}.${methodName}`
    if (pluginId === 'Console' || !pluginId) return
    const reply = (result: object) => JSON.stringify({ callbackId, pluginId, methodName, ...result })
    if (call === 'CapacitorHttp.request') {
      // Simulates a backend that never responds.
      if (call in answers) return
      return reply({ success: true, data: await request(options as unknown as NativeRequest) })
    }
    calls.push([call, options])
    const plugin = plugins.find(one => one.name === pluginId)
    const fault = plugin ? plugin.faultOf(methodName, options) : 'no such plugin'
    if (fault) {
      faults.push(`${call}: ${fault}`)
      return reply({ success: false, error: { message: fault } })
    }
    if (methodName === 'addListener') {
      const event = `${pluginId}.${String(options.eventName)}`
      return void listeners.set(event, [...listeners.get(event) ?? [], callbackId])
    }
    const answer = answers[call] ?? {}
    try {
      return reply({ success: true, data: typeof answer === 'function' ? answer(options) : answer })
    } catch (error) {
      return reply({ success: false, error })
    }
  })

  async function serve(route: Route) {
    const { pathname, searchParams } = new URL(route.request().url())
    if (pathname === '/_capacitor_http_interceptor_') {
      const { ...headers } = route.request().headers()
      delete headers.host
      const reply = await fetch(toBackend(searchParams.get('u')!), { headers })
      return route.fulfill({ status: reply.status, contentType: reply.headers.get('content-type')!, body: fromBackend(await reply.text()) })
    }
    const path = pathname === '/' ? '/index.html' : pathname
    const file = join(folder, clientFolder[system], path)
    if (!files[path] && !existsSync(file)) return route.fulfill({ status: 404 })
    return route.fulfill({ contentType: kinds[extname(path)] ?? 'application/octet-stream', body: files[path] ?? readFileSync(file) })
  }
  await context.route(`${origin}/**`, serve)
  // Only images may be loaded by the browser itself.
  await context.route(/^https:\/\/(?!localhost)/, async route => {
    if (route.request().resourceType() !== 'image') faults.push(`The browser itself asked for ${route.request().url()}`)
    const reply = await fetch(toBackend(route.request().url()))
    return route.fulfill({ status: reply.status, contentType: reply.headers.get('content-type') ?? '', body: Buffer.from(await reply.arrayBuffer()) })
  })

  await page.addInitScript(addSettings, longTimeouts)
  await page.addInitScript(layBridge, { system, plugins: plugins.map(({ name, methods }) => ({ name, methods })) })
  await page.addInitScript({ path: join(root, 'node_modules/@capacitor', bridgeCode[system]) })
  return {
    page, backend, calls, faults, answers,
    open: (path = '/') => page.goto(origin + path),
    /** Emits a native event, e.g. "App.backButton". */
    tell: (event: string, data: object = {}) => page.evaluate(
      results => results.forEach(result =>
        (window as unknown as { Capacitor: { fromNative: (result: object) => void } }).Capacitor.fromNative(result)),
      (listeners.get(event) ?? []).map(callbackId => ({ callbackId, success: true, save: true, data }))),
    /** Sets the phone's stored values before the client starts. */
    store(kept: Record<string, unknown>) {
      answers['Preferences.keys'] = { keys: Object.keys(kept) }
      answers['Preferences.get'] = ({ key }: { key: string }) => ({ value: JSON.stringify(kept[key]) })
    },
  }
}
