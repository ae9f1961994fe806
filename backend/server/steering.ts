import type { EndpointKey } from '../../src/api/endpoints'

export interface Envelope {
  code: number
  msg?: string
  data?: unknown
}

type Params = Record<string, unknown>
type Outcome = { kind: 'silent' } | { kind: 'lose' } | { kind: 'refuse'; envelope: Envelope } | { kind: 'body'; text: string }

/** How an endpoint behaves. Every wish holds until `normal()`, or for as many requests as `times` says. */
export class Steering {
  delay = 0
  private gate: { open: Promise<void>; taken: () => void; holds: (params: Params) => boolean } | undefined
  private outcome: Outcome | undefined
  private left = 0
  private interval = 0
  private count = 0

  /** Carries requests out at once, but answers late. */
  slow(ms: number): this {
    this.delay = ms
    return this
  }

  /** Carries the next request out, of those with such parameters, but answers when told to. `taken` tells that it has come. */
  hold(holds: (params: Params) => boolean = () => true): { taken: Promise<void>; release: () => void } {
    let [release, take] = [() => {}, () => {}]
    const open = new Promise<void>(done => (release = done))
    const taken = new Promise<void>(done => (take = done))
    this.gate = { open, taken: take, holds }
    return { taken, release }
  }

  /** What the next answer has to wait for. */
  takeGate(params: Params): Promise<void> | undefined {
    const { gate } = this
    if (!gate?.holds(params)) return
    this.gate = undefined
    gate.taken()
    return gate.open
  }

  /** Takes requests and does nothing, not even answer. */
  silent(times?: number): this {
    return this.set({ kind: 'silent' }, times)
  }

  /** Carries requests out, but the reply is lost on its way. */
  lose(times?: number): this {
    return this.set({ kind: 'lose' }, times)
  }

  /** Loses one reply in so many. */
  loseEvery(interval: number): this {
    this.interval = interval
    return this
  }

  /** Answers with this envelope and does nothing. */
  refuse(envelope: Envelope, times?: number): this {
    return this.set({ kind: 'refuse', envelope }, times)
  }

  /** Answers with a text that is no JSON, and does nothing. */
  body(text: string, times?: number): this {
    return this.set({ kind: 'body', text }, times)
  }

  normal(): this {
    this.delay = this.interval = 0
    this.outcome = undefined
    return this
  }

  /** The outcome that the next request meets. */
  take(): Outcome | undefined {
    if (this.interval && ++this.count % this.interval === 0) return { kind: 'lose' }
    const { outcome } = this
    if (--this.left <= 0) this.outcome = undefined
    return outcome
  }

  private set(outcome: Outcome, times = Infinity): this {
    this.outcome = outcome
    this.left = times
    return this
  }
}

export type Steer = (key: EndpointKey) => Steering
