import { ErrorCodes, getCurrentInstance, handleError, onScopeDispose, shallowReactive } from 'vue'
import { settled, type Call, type CallEnd, type CallOptions } from '@/api'
import { messageOf } from '@/api/message'
import { onPageShow, usePage } from '@/stack/page'
import { failureOf, showLoad, showToast } from './feedback'
import { onReconnect } from './reconnect'

/** Something that a page shows once the backend has told it. `<PageState :of>` draws the time until then. */
export interface Loaded<Value> {
  /** Stays while it is read anew. Pages write what their users change. */
  value: Value | undefined
  /** The last question has brought nothing to show; `reason` is what the backend said to it, if anything. */
  readonly failed: boolean
  readonly reason: string
  /** The last response was a refusal, with or without a reason. */
  readonly refused?: boolean
  load: () => Promise<void>
}

const unreadable = '加载失败，请稍后重试'

/** Runs a page's reader. One that throws on a response of an unexpected shape is reported, and yields nothing. */
function tryToRead<Data, Value>(read: (data: Data) => Value, data: Data, report: (error: unknown) => void): { value: Value } | undefined {
  try {
    return { value: read(data) }
  } catch (error) {
    report(error)
  }
}

/**
 * Asks for it with `load`, and by itself again when the network is back. The call gets options that keep it from
 * complaining: the page says what went wrong.
 *
 *     const detail = useLoaded(options => post<Detail>('postSu_goodsDetail', { id }, options))
 *     onPageLoad(detail.load)
 *
 * `read` takes what is shown out of the answer; if it returns nothing or throws, the load has failed.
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
    refused: false,
    async load() {
      const question = ++asked
      loaded.failed = false
      const { reply, how } = await settled(request({ warning: false }))
      if (question !== asked) return
      const value = reply?.code === 200 ? tryToRead(read, reply.data, console.error)?.value : undefined
      loaded.refused = Boolean(reply && reply.code !== 200)
      if (value !== undefined && value !== null) return void (loaded.value = value)
      loaded.failed = true
      loaded.reason = loaded.refused ? messageOf(reply!) : ''
      // The old value stays on screen and hides the failing state.
      if (loaded.value !== undefined) showToast(reply?.code === 200 ? unreadable : failureOf({ reply, how }))
    },
  })

  onReconnect(() => loaded.failed && void loaded.load())
  onScopeDispose(() => void asked++)
  return loaded
}

/** What a write lock looks into where an answer was lost: all that is shown tells what has become of the change. */
export const readAnew = (loaded: Pick<Loaded<unknown>, 'load' | 'failed'>) => () =>
  ({ ended: loaded.load().then((): CallEnd => (loaded.failed ? 'failed' : 'reply')) })

/**
 * Asks again by itself for what hasn't come: ever later where the answer was lost, and at once when the network is back or the
 * page shows again. Returns the question for whoever wants to ask it now.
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
 * Figures and the like that stand on a page beside its purpose, such as what the user holds. They are read each time the page
 * shows, and where an answer gets lost again and again until one comes: nobody has to ask for them, and nobody is told.
 *
 * Until then they are unknown, which must look neither like 0 nor like none: `{{ credit.value ?? '--' }}`. `request` returns nothing
 * where there is nothing to know, such as for guests. `once` is for what stays as it is while the page is open.
 */
export function useFigures<Data, Value = Data>(
  request: (options: CallOptions) => Call<Data> | undefined | false,
  read: (data: Data) => Value | undefined = data => data as unknown as Value,
  { once = false } = {},
) {
  const owner = getCurrentInstance()
  /** Figures have no failing state of their own, so a reader that throws counts as a render error of their page or block. */
  const crash = (error: unknown) => handleError(error, owner, ErrorCodes.RENDER_FUNCTION)
  let asked = 0

  onPageShow(() => void (once && figures.value !== undefined || figures.load()))
  const load = useEventually(async () => {
    const question = ++asked
    const call = request({ warning: false })
    if (!call) {
      figures.value = undefined
      return 'come'
    }
    const { reply, how } = await settled(call)
    if (question !== asked) return 'come'
    const result = reply?.code === 200 ? tryToRead(read, reply.data, crash) : undefined
    figures.failed = result ? undefined : how === 'reply' ? 'refused' : 'lost'
    figures.reason = reply?.code === 200 ? '' : failureOf({ reply, how })
    if (result) figures.value = result.value
    return figures.failed ?? 'come'
  })
  onScopeDispose(() => void asked++)

  const figures = shallowReactive({
    value: undefined as Value | undefined,
    /** What has become of the last answer, if it was none to show. One that can't be read counts as refused. */
    failed: undefined as 'lost' | 'refused' | undefined,
    /** What to tell a user who waits for them, see `failureOf`. */
    reason: '',
    load,
    /** Loads them for a tap that needs them, and says why if they are still unknown. */
    async demand() {
      if (figures.value === undefined) showLoad('加载中', false)
      await load()
      if (figures.value === undefined) showToast(figures.reason)
    },
  })
  return figures
}
