// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { apps } from './apps'
import { payment } from './payment'
import { onPermissionDialog, permissions } from './permissions'
import { scanner } from './scanner'
import { simulatedPhone } from './simulated'
import { storage } from './storage'

const tap = async (label: string) => {
  const button = await vi.waitFor(() => {
    const found = [...document.querySelectorAll('.phone-panel button')].find(one => one.textContent === label)
    if (!found) throw new Error(`No button ${label}`)
    return found as HTMLButtonElement
  }, 20_000)
  button.click()
}

beforeEach(() => {
  localStorage.clear()
  document.body.innerHTML = ''
  Reflect.deleteProperty(window, 'phone')
})

describe('storage', () => {
  it('stores values as JSON and reads invalid JSON as null', () => {
    storage.set('userInfo', { no: '7', name: '李雷' })
    expect(localStorage.getItem('userInfo')).toBe('{"no":"7","name":"李雷"}')
    expect(storage.get('userInfo')).toEqual({ no: '7', name: '李雷' })
    localStorage.setItem('uSid', '{half')
    expect(storage.get('uSid')).toBeNull()
    storage.set('userInfo', undefined)
    expect(localStorage.getItem('userInfo')).toBeNull()
  })

  it('keeps the newest value in memory when localStorage is full', () => {
    storage.set('dispose', 'old')
    const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError')
    })
    storage.set('dispose', 'new')
    expect(storage.get('dispose')).toBe('new')
    full.mockRestore()
    storage.set('dispose', 'newest')
    expect(storage.get('dispose')).toBe('newest')
    expect(localStorage.getItem('dispose')).toBe('"newest"')
  })
})

describe('the simulated phone', () => {
  it('returns preset answers, preferring the method\'s over the service\'s, and records each call', async () => {
    const { answers, calls } = simulatedPhone()
    answers.payment = (provider: string) => ({ errMsg: provider === 'alipay' ? 'requestPayment:ok' : 'requestPayment:fail' })
    answers.permissions = 1
    answers['permissions.request'] = -1
    answers.scanner = null
    expect(await payment.pay('alipay', 'signed')).toEqual({ errMsg: 'requestPayment:ok' })
    expect(await payment.pay('wxpay', {})).toEqual({ errMsg: 'requestPayment:fail' })
    expect(await permissions.request('android.permission.CAMERA')).toBe(-1)
    expect(await scanner.scan()).toBeNull()
    expect(calls[0]).toEqual({ service: 'payment', method: 'pay', args: ['alipay', 'signed'] })
    expect(calls.map(call => call.service)).toEqual(['payment', 'payment', 'permissions', 'scanner'])
  })

  it('shows a panel when there is no preset answer', async () => {
    const backend = vi.fn(async () => new Response())
    vi.stubGlobal('fetch', backend)
    const paid = payment.pay('wxpay', {})
    await tap('支付成功')
    expect(await paid).toEqual({ errMsg: 'requestPayment:ok' })
    expect(backend).toHaveBeenCalledWith(expect.stringMatching(/\/provider\/paid\?order=/))
    expect(document.querySelector('.phone-panel')).toBeNull()
  })

  it('asks again after a denial but not after a permanent one, and reports the open dialog', async () => {
    const told: boolean[] = []
    const stop = onPermissionDialog(open => told.push(open))
    for (const [label, answer] of [['拒绝', 0], ['拒绝,不再询问', -1]] as const) {
      const asked = permissions.request('android.permission.CALL_PHONE')
      await tap(label)
      expect(await asked).toBe(answer)
    }
    expect(await permissions.request('android.permission.CALL_PHONE')).toBe(-1)
    expect(told).toEqual([true, false, true, false])
    stop()
  })

  it.each([
    { system: 'android', apps: [], address: 'https://shop.example/a', app: 'com.taobao.taobao', opened: false },
    { system: 'android', apps: ['com.taobao.taobao'], address: 'https://shop.example/a', app: 'com.taobao.taobao', opened: true },
    { system: 'ios', apps: ['taobao://'], address: 'taobao://shop.example/a', app: 'taobao://', opened: true },
    { system: 'ios', apps: ['taobao'], address: 'vipshop://shop.example/a', app: undefined, opened: false },
    { system: 'android', apps: [], address: '', app: undefined, opened: false },
  ] as const)('$system with $apps opens "$address": $opened', async ({ system, apps: installed, address, app, opened }) => {
    Object.assign(simulatedPhone(), { system, apps: [...installed] })
    const answer = apps.open(address, app)
    if (opened) await tap('返回应用')
    expect(await answer).toBe(opened)
  })
})
