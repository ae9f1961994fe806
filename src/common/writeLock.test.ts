import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { Call } from '@/api'
import { useWriteLock, type Outcome } from './writeLock'

const page = vi.hoisted(() => ({ shown: true, closed: false }))
const renewed = vi.hoisted(() => vi.fn())
const ask = vi.hoisted(() => vi.fn(async () => false))
vi.mock('@/stack/page', () => ({ usePage: () => page }))
vi.mock('@/stack/stack', () => ({ renewAfter: (by: typeof page) => by.shown || renewed() }))
vi.mock('./feedback', () => ({ ask, showLoad: vi.fn(), hideLoad: vi.fn() }))

const { openCall } = await vi.importActual<typeof import('@/api')>('@/api')
const settled = () => new Promise(done => setTimeout(done))

/** A lock whose requests get the given answers in turn: accepted, or none. */
function setUp(answers: ('accepted' | 'lost')[], outcomes?: Outcome[]) {
  const steps: string[] = []
  const lock = useWriteLock(outcomes && (async () => {
    steps.push('look')
    return outcomes.shift()
  }), () => steps.push('done'))
  function send(): Call<unknown> {
    steps.push('send')
    const { call, resolve, end } = openCall<unknown>()
    const answer = answers.shift()
    if (answer === 'accepted') resolve({ code: 200, msg: '', data: null })
    end(answer === 'accepted' ? 'reply' : 'failed')
    return call
  }
  const tap = async (subject?: string) => {
    const call = lock.send(send, subject)
    void call?.then(() => steps.push('accepted'))
    await settled()
  }
  return { lock, tap, steps }
}

beforeEach(() => {
  Object.assign(page, { shown: true, closed: false })
  renewed.mockClear()
  ask.mockClear()
})

describe('a write lock', () => {
  it('sends once until the request has ended, and stays locked if success leaves the page', async () => {
    const { lock, steps, tap } = setUp(['accepted'])
    void tap().then(() => steps.push('ended'))
    void tap()
    lock.keep()
    await settled()
    await tap()
    expect(steps).toEqual(['send', 'accepted', 'ended'])
  })

  it.each<[string, Outcome[], agrees: boolean, string[]]>([
    ['sends if the last request was not carried out', [undefined, false], false, ['look', 'send', 'accepted']],
    ['does not repeat what was carried out', [undefined, true], false, ['look', 'done']],
    ['asks if nobody knows, and the user declines', [undefined, undefined], false, ['look']],
    ['asks if nobody knows, and the user agrees', [undefined, undefined], true, ['look', 'send', 'accepted']],
    ['sends at once if the outcome is known', [false], false, ['send', 'accepted']],
  ])('after a request and its look-up were lost, the next tap %s', async (_, outcomes, agrees, expected) => {
    ask.mockResolvedValue(agrees)
    const { lock, tap, steps } = setUp(['lost', 'accepted'], outcomes)
    await tap()
    expect(steps.splice(0)).toEqual(['send', 'look'])
    expect(lock.locked).toBe(false)
    await tap()
    expect(steps).toEqual(expected)
    expect(lock.locked).toBe(false)
  })

  it('looks up only requests about the same thing', async () => {
    const { tap, steps } = setUp(['lost', 'accepted'], [undefined])
    await tap('one')
    await tap('other')
    expect(steps).toEqual(['send', 'look', 'send', 'accepted'])
  })

  it('renews the pages below if its own was closed before the answer', async () => {
    const { tap } = setUp(['accepted', 'accepted', 'lost'], [true])
    await tap()
    expect(renewed).not.toHaveBeenCalled()
    Object.assign(page, { shown: false, closed: true })
    await tap()
    await tap()
    expect(renewed).toHaveBeenCalledTimes(2)
  })
})
