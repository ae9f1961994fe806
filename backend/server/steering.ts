export interface Envelope {
  code: number
  msg?: string
  data?: unknown
}

type Params = Record<string, unknown>
type Outcome = { kind: 'silent' } | { kind: 'lose' } | { kind: 'refuse'; envelope: Envelope } | { kind: 'body'; text: string }

/** Simulates delays and failures of an endpoint. A setting lasts until `normal()`, or for `times` requests. */
export class Steering {
  delay = 0
  private gate: { open: Promise<void>; taken: () => void; holds: (params: Params) => boolean } | undefined
  private outcome: Outcome | undefined
  private left = 0
  private interval = 0
  private count = 0

  /** Executes requests immediately, but delays the responses. */
  slow(ms: number): this {
    this.delay = ms
    return this
  }

  /**
   * Executes the next request that matches `holds`, but withholds its response until `release()`. `taken` resolves when the request
   * arrives.
   */
  hold(holds: (params: Params) => boolean = () => true): { taken: Promise<void>; release: () => void } {
    let [release, take] = [() => {}, () => {}]
    const open = new Promise<void>(done => (release = done))
    const taken = new Promise<void>(done => (take = done))
    this.gate = { open, taken: take, holds }
    return { taken, release }
  }

  /** The promise that this request's response must wait for, if it is held. */
  takeGate(params: Params): Promise<void> | undefined {
    const { gate } = this
    if (!gate?.holds(params)) return
    this.gate = undefined
    gate.taken()
    return gate.open
  }

  /** Accepts requests, but neither executes nor responds to them. */
  silent(times?: number): this {
    return this.set({ kind: 'silent' }, times)
  }

  /** Executes requests, but drops the responses. */
  lose(times?: number): this {
    return this.set({ kind: 'lose' }, times)
  }

  /** Drops every `interval`-th response. */
  loseEvery(interval: number): this {
    this.interval = interval
    return this
  }

  /** Responds with this envelope without executing the request. */
  refuse(envelope: Envelope, times?: number): this {
    return this.set({ kind: 'refuse', envelope }, times)
  }

  /** Responds with a non-JSON body without executing the request. */
  body(text: string, times?: number): this {
    return this.set({ kind: 'body', text }, times)
  }

  normal(): this {
    this.delay = this.interval = 0
    this.outcome = undefined
    return this
  }

  /** Consumes and returns the outcome for the next request. */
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
