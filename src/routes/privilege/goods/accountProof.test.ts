import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useAccountProof } from './accountProof'

const asked: string[] = []
const toasts: string[] = []
/** The responses to successive checks. The last one repeats. */
let checks: unknown[] = []

vi.mock('@/api', async original => ({
  ...await original<object>(),
  post(_: string, { op }: { op: string }) {
    asked.push(op)
    const answer = op === 'submit' ? { code: 1 } : checks.length > 1 ? checks.shift() : checks[0]
    const reply = typeof answer === 'string' ? { code: 400, msg: answer, data: null } : { code: 200, msg: 'ok', data: answer }
    const lost = answer === undefined
    return Object.assign(lost ? new Promise(() => {}) : Promise.resolve(reply), { ended: Promise.resolve(lost ? 'failed' : 'reply') })
  },
}))
vi.mock('@/stack/page', async original => ({ ...await original<object>(), usePage: () => ({ shown: true }) }))
vi.mock('@/common/feedback', async original => ({ ...await original<object>(), showToast: (text: string) => toasts.push(text) }))

beforeEach(() => {
  vi.useFakeTimers()
  asked.length = toasts.length = 0
})
afterEach(() => void vi.useRealTimers())

const failure = '提交校验验证码失败'
it.each<[string, unknown[], number, string[]]>([
  ['asks for the second code once it is sent', [null, { state: 0 }, undefined, { state: 1 }], 4, []],
  ['shows the reason for a refusal', [{ state: 0 }, '校验超时'], 2, ['校验超时']],
  ['fails on an unknown state', [{ state: 2 }], 1, [failure]],
  ['gives up after 60 checks', [{ state: 0 }], 60, [failure]],
])('%s', async (_, given, times, told) => {
  checks = given
  const scope = effectScope()
  const proof = scope.run(() => useAccountProof(() => ({ gid: 1, mobile: '13800000002' })))!
  proof.submit()
  await vi.advanceTimersByTimeAsync(1000)
  expect(proof.checking).toBe(true)
  await vi.advanceTimersByTimeAsync(200_000)
  expect(asked).toEqual(['submit', ...Array<string>(times).fill('check')])
  expect(toasts).toEqual(told)
  expect([proof.checking, proof.asksSecond, proof.lock.locked]).toEqual([false, !told.length, false])

  asked.length = 0
  checks = [{ state: 0 }]
  proof.submit()
  await vi.advanceTimersByTimeAsync(1000)
  scope.stop() // The page closes.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(asked).toEqual(['submit'])
})
