import { computed, onScopeDispose, reactive, ref, shallowReactive, watch } from 'vue'
import { settled, type Call, type CallOptions, type ReplyEnvelope, type Settled } from '@/api'
import { withoutGaps } from '@/api/emptyLists'
import { messageOf } from '@/api/message'
import { setting } from '@/config/setting'
import { onPageShow, usePage } from '@/stack/page'
import { failureOf, showLoad, showToast } from './feedback'
import { onReconnect } from './reconnect'
import type { Outcome } from './writeLock'

/** Data that a page loads from the backend. `<PageState :of>` renders its loading and failing states. */
export interface Loaded<Value> {
  /** Kept during a reload. Pages may assign it to reflect the user's changes. */
  value: Value | undefined
  /** The last request gave nothing to show. `reason` is the backend's message, if any. */
  readonly failed: boolean
  readonly reason: string
  /** What to tell a user who waits for the value; see `failureOf`. */
  readonly error?: string
  /** The last response was a refusal, with or without a reason. */
  readonly refused?: boolean
  /** The refusal is final: code 500 with data. After others, such as "系统繁忙", the user may try again. */
  readonly final?: boolean
  load: () => Promise<void>
}

const unreadable = '加载失败，请稍后重试'

/** Reads a successful response. Returns undefined if there is none, if it holds nothing, or if `read` throws on its unexpected shape. */
function tryToRead<Data, Value>(read: (data: Data) => Value, reply: ReplyEnvelope<Data> | undefined): NonNullable<Value> | undefined {
  try {
    return reply?.code === 200 ? read(withoutGaps(reply.data)) ?? undefined : undefined
  } catch (error) {
    console.error(error)
  }
}

/** Another page may send the same request meanwhile. Its response is for both. */
async function answerTo<Data>(call: Call<Data>): Promise<Settled<ReplyEnvelope<Data>>> {
  const outcome = await settled(call)
  return call.replacement ? answerTo(call.replacement) : outcome
}

/**
 * Requests data on `load`, and retries a failed load when the network is back or the page shows again. `request` gets options that turn
 * error toasts off, because the page shows the error.
 *
 *     const detail = useLoaded(options => post<Detail>('postSu_goodsDetails', { id }, options))
 *     onPageLoad(detail.load)
 *
 * `read` extracts the value from the response's data; if it returns nothing or throws, the load has failed.
 */
export function useLoaded<Data, Value = Data>(
  request: (options: CallOptions) => Call<Data>,
  read: (data: Data) => Value | null | undefined = data => data as unknown as Value,
): Loaded<Value> {
  let asked = 0

  const loaded = shallowReactive({
    value: undefined as Value | undefined,
    failed: false,
    reason: '',
    error: '',
    refused: false,
    final: false,
    load() {
      loaded.failed = false
      return take()
    },
  })

  async function take(): Promise<void> {
    const question = ++asked
    const { reply, how } = await answerTo(request({ warning: false }))
    if (question !== asked) return
    const value = tryToRead(read, reply)
    loaded.refused = Boolean(reply && reply.code !== 200)
    loaded.final = Boolean(reply?.code === 500 && reply.data)
    loaded.failed = value === undefined
    if (value !== undefined) return void (loaded.value = value)
    loaded.reason = loaded.refused ? messageOf(reply!) : ''
    loaded.error = reply?.code === 200 ? unreadable : failureOf({ reply, how })
    // The old value stays on screen and hides the failing state.
    if (loaded.value !== undefined) showToast(loaded.error)
  }

  onReconnect(anew => (loaded.failed || anew && asked > 0) && void loaded.load())
  // Without a waiting state in between: most refusals stay.
  onPageShow(() => loaded.failed && void take())
  onScopeDispose(() => void asked++)
  return loaded
}

/** How long, in ms, something that the user waits for may wait for a secondary response. */
const sideTimeout = Number(setting('SIDE_TIMEOUT', '1000'))

/** Resolves once `side` has ended, or may no longer hold anything up. */
export const briefly = (side: Promise<unknown>): Promise<unknown> =>
  Promise.race([side, new Promise(resolve => setTimeout(resolve, sideTimeout))])

/**
 * For a secondary part that stands above others and would move them if it came later. They wait for it (`waits`), but not for long: if it
 * comes after that, it belongs `below` them.
 */
export function useHeadStart(part: { readonly value?: unknown; readonly failed?: unknown }) {
  const over = ref(false)
  const timer = setTimeout(() => (over.value = true), sideTimeout)
  onScopeDispose(() => clearTimeout(timer))

  const waits = computed(() => part.value === undefined && !part.failed && !over.value)
  const below = ref(false)
  watch(waits, () => (below.value = part.value === undefined))
  return reactive({ waits, below })
}

/** A `lookUp` for a write lock: reloads the data, which then shows whether the change went through. */
export const readAnew = (loaded: Pick<Loaded<unknown>, 'load' | 'failed'>, shows: () => Outcome) => async (): Promise<Outcome> => {
  await loaded.load()
  return loaded.failed ? undefined : shows()
}

/**
 * Retries a request until it succeeds: with exponential backoff after a lost response, and immediately when the network is back or the page
 * shows again. Returns the function that sends the request.
 */
export function useEventually(request: () => Promise<'come' | 'lost' | 'refused'>): () => Promise<void> {
  const page = usePage()
  let asked = 0
  let missing = false
  let pause = 0
  let next: ReturnType<typeof setTimeout> | undefined

  async function take() {
    const question = ++asked
    clearTimeout(next)
    missing = false
    const how = await request()
    if (question !== asked) return
    missing = how !== 'come'
    pause = how === 'lost' ? Math.min(60_000, pause * 2 || 2000) : 0
    if (pause) next = setTimeout(retry, pause)
  }
  const retry = () => void (missing && page.shown && take())

  onPageShow(retry)
  onReconnect(retry)
  onScopeDispose(() => {
    asked++
    clearTimeout(next)
  })
  return take
}

/**
 * Loads secondary figures of a page, such as the user's balance. They reload each time the page shows, and lost responses are retried
 * silently until one arrives.
 *
 * Until then the value is unknown, which must not look like 0 or "none": `{{ credit.value ?? '--' }}`. `request` returns nothing if there
 * is nothing to load, as for guests. `once` is for data that doesn't change while the page is open. With `warns`, a refusal shows a toast:
 * for data whose absence nobody would see.
 */
export function useFigures<Data, Value = Data>(
  request: (options: CallOptions) => Call<Data> | undefined | false,
  read: (data: Data) => Value | undefined = data => data as unknown as Value,
  { once = false, warns = false } = {},
) {
  let asked = 0

  onPageShow(() => void (once && figures.value !== undefined || figures.load()))
  const load = useEventually(async () => {
    const question = ++asked
    const call = request({ warning: false })
    if (!call) {
      figures.value = undefined
      return 'come'
    }
    const { reply, how } = await answerTo(call)
    if (question !== asked) return 'come'
    const value = tryToRead(read, reply)
    const come = value !== undefined
    if (come) figures.value = value
    figures.failed = come ? undefined : how === 'reply' ? 'refused' : 'lost'
    const reason = come ? '' : reply?.code === 200 ? unreadable : failureOf({ reply, how })
    if (warns && figures.failed === 'refused' && reason !== figures.reason) showToast(reason)
    figures.reason = reason
    return figures.failed ?? 'come'
  })
  onScopeDispose(() => void asked++)

  const figures = shallowReactive({
    value: undefined as Value | undefined,
    /** Why the last request gave no value. An empty or unreadable response counts as refused. */
    failed: undefined as 'lost' | 'refused' | undefined,
    /** The error text for a user who is waiting for the figures; see `failureOf`. */
    reason: '',
    load,
    /** Loads the figures for a tap that needs them, and shows the error if they are still unknown. */
    async demand() {
      if (figures.value === undefined) showLoad('加载中', false)
      await load()
      if (figures.value === undefined) showToast(figures.reason)
    },
  })
  return figures
}
