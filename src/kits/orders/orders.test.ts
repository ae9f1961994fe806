/*
 * Drives the order steps, the order page and the order lists against a fake backend, and checks
 * which requests leave and what the order looks like afterwards. Each test queues responses per
 * endpoint in `answers`; the mocked `post` logs the endpoint in `sent` and takes the next
 * response. The page, its hooks, the dialogs and the toasts are stubs, while the event emitter is
 * the real one, so views can still notify each other. `beforeEach` resets the shared queues and
 * the page, which the stubs read at call time.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { useOrderLists } from './orderLists'
import { useOrderPage } from './orderPage'
import { useOrderSteps, type ShownOrders } from './orderSteps'

interface Order {
  order_no: string
  order_status: number
  /** Only on the detail page. */
  pay_price?: string
}

/** The requests sent, and the queued responses: a code with data, or 'lost'. */
const sent: string[] = []
let answers: Record<string, ([code: number, data?: unknown] | 'lost')[]> = {}
/**
 * An endpoint with nothing queued succeeds without data, so a test queues only the responses that
 * matter to it.
 */
const answer = (key: string) => answers[key]?.shift() ?? [200]

vi.mock('@/api', async () => {
  const post = (key: string) => {
    sent.push(key)
    const given = answer(key)
    // A lost response never settles; only `ended` tells that the request is over. Code that awaits
    // the reply without checking `ended` would hang here.
    const promise = given === 'lost' ? new Promise(() => {}) : Promise.resolve({ code: given[0], msg: '', data: given[1] })
    return Object.assign(promise, { ended: Promise.resolve(given === 'lost' ? 'failed' : 'reply') })
  }
  const insist = async (request: () => ReturnType<typeof post>) => {
    const call = request()
    return await call.ended === 'reply' ? call : undefined
  }
  const settled = async (call: ReturnType<typeof post>) => {
    const how = await call.ended
    return { how, reply: how === 'reply' ? await call : undefined }
  }
  // The method is dropped, so `sent` holds endpoint keys alone, for GET and POST alike.
  return { post, insist, settled, insistent: (request: () => unknown) => request(), joined: (_: string, key: string) => post(key) }
})
const shows: (() => void)[] = []
let page: { shown: boolean; closed?: boolean; query: object; questions: object }
vi.mock('@/stack/page', () => ({
  // Load hooks run at once, show hooks wait until a test calls them, and foreground hooks and page
  // timers never fire.
  usePage: () => page, onPageShow: (hook: () => void) => shows.push(hook), onPageLoad: (hook: () => void) => hook(),
  onPageBack: vi.fn(), onPageUnload: vi.fn(), onForeground: vi.fn(), usePageTimer: () => vi.fn(),
}))
/**
 * Vitest moves `vi.mock` above the other statements, and the factory below reads `ask` as soon as
 * it runs, so `ask` has to be hoisted too.
 */
const ask = vi.hoisted(() => vi.fn(async () => true))
vi.mock('@/common/feedback', () => ({
  ask, reasonOf: vi.fn(), textOf: vi.fn(), failureOf: vi.fn(), showLoad: vi.fn(), hideLoad: vi.fn(), showToast: vi.fn(),
  showOutcome: vi.fn(),
}))
vi.mock('@/phone/app', () => ({ onForegroundChange: vi.fn() }))
vi.mock('@/common/events', async () => {
  const { createEmitter } = await import('@/emitter')
  const globalEvents = createEmitter()
  return { globalEvents, onGlobalEvent: globalEvents.on }
})
vi.mock('@/common/reconnect', () => ({ onReconnect: vi.fn() }))
vi.mock('@/common/navigation', () => ({}))
vi.mock('@/common/weChat', () => ({ AppOpenWx: vi.fn() }))

/**
 * Long enough for the chained promises of a step or a load to finish; real timers are in use.
 */
const settled = () => new Promise(done => setTimeout(done, 5))

beforeEach(() => {
  vi.restoreAllMocks()
  // Emptied in place, because the mocks hold on to these same arrays.
  sent.length = shows.length = 0
  page = { shown: true, query: { text: (key: string) => (key === 'order_no' ? 'A1' : '') }, questions: { value: [] } }
  answers = {}
})

describe('a step', () => {
  const setUp = (reads = true) => {
    let order: Order | null = { order_no: 'A1', order_status: 1 }
    const reread = vi.fn(async () => true)
    const orders: ShownOrders<Order> = {
      // As on a real page, null removes the order and other fields are merged into it. `reread`
      // only reports success and changes nothing.
      change: (_, now) => void (order = now && { ...order!, ...now }), reread,
      find: () => order ?? undefined, latest: () => order ?? undefined,
    }
    const steps = useOrderSteps(orders, {
      name: ({ order_no }) => ({ order_no }),
      read: reads ? () => ({ endpoint: 'postSu_orderDetail', answer: (data: Order) => data }) : undefined,
      payment: {
        endpoint: 'postSu_handlePay', kind: 'supply', page: '', paid: { order_status: 2 },
        stateOf: () => ({ endpoint: 'postSu_orderDetail', answer: ({ order_status }: Order) => (order_status === 2 ? 'paid' : 'payable') }),
      },
    })
    return {
      steps, orders, reread,
      order: () => order,
      cancel: () => steps.take(order!, { endpoint: 'postSu_cencelOrder', question: '?', becomes: null }),
      receive: () => steps.take(order!, { endpoint: 'postSu_confirmOrder', becomes: { order_status: 4 } }),
      async pay(type: 3 | 7, detail: Partial<Order> = {}, paid: Partial<Order> = { order_status: 2 }) {
        // `detail` goes only into the order handed to `pay`, which becomes the remembered state
        // before the payment; the order held above doesn't get it.
        steps.pay({ ...order!, ...detail }, { order_no: 'A1', amount: '9.90' }, { paid })
        steps.road!.payConfirm(type)
        await settled()
        if (type === 3) steps.road!.pwdConfirm('123456')
        await settled()
      },
    }
  }

  // The first tap sets `asking` before it waits for the answer, so the second returns at once: one
  // question, one request.
  it('is sent once, however often it is tapped', async () => {
    const { cancel, order } = setUp()
    void cancel()
    void cancel()
    await settled()
    expect([ask.mock.calls.length, sent, order()]).toEqual([1, ['postSu_cencelOrder'], null])
  })

  it.each<[string, typeof answers, Order | null]>([
    ['succeeded', { postSu_confirmOrder: ['lost'], postSu_orderDetail: [[200, { order_status: 4 }]] }, { order_no: 'A1', order_status: 4 }],
    ['was refused', { postSu_confirmOrder: [[500, {}]], postSu_orderDetail: [[200, { order_status: 6 }]] }, { order_no: 'A1', order_status: 6 }],
  ])('without a success response reloads the order: it %s', async (_, given, expected) => {
    // The step would set status 4. In the refused case the backend says 6, and that must win.
    answers = given
    const { receive, order } = setUp()
    await receive()
    await settled()
    expect([sent, order()]).toEqual([['postSu_confirmOrder', 'postSu_orderDetail'], expected])
  })

  it.each<[string, typeof answers[string]]>([
    ['refused', [[500, {}]]],
    ['lost', ['lost']],
  ])('that was %s searches for the order where it shows if it can\'t be read by itself', async (_, answer) => {
    // Code 400 for the single order leads to `reread`. The order must stay, since nothing has
    // confirmed the cancellation.
    answers = { postSu_cencelOrder: answer, postSu_orderDetail: [[400]] }
    const { cancel, order, reread } = setUp()
    await cancel()
    await settled()
    expect(order()).not.toBeNull()
    expect(reread).toHaveBeenCalledOnce()
  })

  it.each<[string, typeof answers[string]]>([
    ['refused', [[500, {}]]],
    ['lost', ['lost']],
  ])('that was %s searches for the order where it shows if there is no request for a single one', async (_, answer) => {
    answers = { postSu_confirmOrder: answer }
    const { receive, reread } = setUp(false)
    await receive()
    await settled()
    expect(reread).toHaveBeenCalledOnce()
  })

  it.each<[string, ([code: number, data?: unknown] | 'lost')[]]>([
    ['is unreachable', ['lost']],
    ['still reports it as unpaid', [[200, { order_status: 1 }]]],
  ])('shows an order as paid even if the backend %s', async (_, detail) => {
    // A reread that still brings status 1 matches the state before the payment, so `asPaid` turns
    // it into 2. One that is lost leaves the 2 set on payment.
    answers = { postSu_handlePay: [[200, true]], postSu_orderDetail: detail }
    const { pay, order } = setUp()
    await pay(3)
    expect(order()).toEqual({ order_no: 'A1', order_status: 2 })
  })

  it('reads an order that may have been paid in another app', async () => {
    answers = { postSu_orderDetail: [[200, { order_status: 1 }], [200, { order_status: 2 }]] }
    const { pay, order } = setUp()
    await pay(7)
    expect(order()).toEqual({ order_no: 'A1', order_status: 1 })
    // The user returns to the page. The hooks start their reads without returning a promise, hence
    // the polling below.
    shows.forEach(show => show())
    await expect.poll(order).toEqual({ order_no: 'A1', order_status: 2 })
  })

  it.each([
    ['', {}], ['; a list may lack some of its fields', { pay_price: '0.00' }],
  ])('lets no older response show a paid order as unpaid, but any later state, and after some seconds every state%s', async (_, detail) => {
    answers = { postSu_handlePay: [[200, true]] }
    const { pay, orders } = setUp()
    // With `pay_price` the payment changes two fields, but the order in the next line has only the
    // status, so only that is compared.
    await pay(3, detail, { order_status: 2, ...Object.keys(detail).length && { pay_price: '9.90' } })
    const shown = (order_status: number) => orders.complete!({ order_no: 'A1', order_status }).order_status
    // Status 1 equals the state before the payment and becomes 2; status 3 differs from it and is
    // kept.
    expect([1, 3].map(shown)).toEqual([2, 3])
    // 60 seconds is past the 15 that `noticeTimeout` allows, so status 1 is believed again.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000)
    expect(shown(1)).toBe(1)
  })
})

describe('order tabs', () => {
  async function openTabs() {
    const orders = useOrderLists({
      tabs: [{ name: '全部', type: 0 }, { name: '待付款', type: 1 }],
      request: () => Object.assign(Promise.resolve([{ order_no: 'A1', order_status: 1 }]), { ended: Promise.resolve<'reply'>('reply') }),
      rows: (rows: Order[]) => rows,
      id: ({ order_no }) => order_no,
      // Type 0 takes every order, type 1 only those with status 1. Changing A1 to status 2
      // therefore removes it from the second tab alone.
      belongs: ({ order_status }, { type }) => !type || order_status === type,
    })
    orders.open()
    await settled()
    orders.arrive(1)
    await settled()
    return orders
  }

  it('keep a changed order only in the tabs it belongs to', async () => {
    const orders = await openTabs()
    orders.change(orders.find('A1')!, { order_status: 2 })
    expect(orders.lists.map(({ rows }) => rows)).toEqual([[{ order_no: 'A1', order_status: 2 }], []])
  })

  it('learn of a change that is confirmed after the order\'s own page has closed', async () => {
    const orders = await openTabs()
    // A separate page object, so that closing it leaves the one the tabs were opened with as it
    // was.
    const own = page = { ...page }
    const request = () => Object.assign(Promise.resolve({ code: 200, data: { order_no: 'A1', order_status: 1 } }), { ended: Promise.resolve('reply') })
    const scope = effectScope()
    const order = scope.run(() => useOrderPage<Order>('order_no', request as never))!
    // The first load must have landed: without an earlier value the watcher emits no
    // `orderChanged`.
    await settled()
    Object.assign(own, { shown: false, closed: true })
    // Stops what belongs to the page; the watcher lives in a detached scope and must survive this.
    scope.stop()
    order.change(order.value!, { order_status: 6 })
    // Vue runs the watcher's callback in a later flush, not during the assignment.
    await nextTick()
    expect(orders.lists.map(({ rows }) => rows)).toEqual([[{ order_no: 'A1', order_status: 6 }], []])
  })

  it.each<[string, Order[][], boolean, string[]]>([
    ['has changed', [[{ order_no: 'B2', order_status: 1 }], [{ order_no: 'A1', order_status: 5 }]], true, ['B1 1', 'A1 5']],
    ['is gone', [[{ order_no: 'B2', order_status: 1 }], []], true, ['B1 1']],
    ['can\'t be found out about', [[{ order_no: 'B2', order_status: 1 }]], false, ['B1 1', 'A1 1']],
  ])('search for an order that %s, and leave the others as they are', async (_, later, isKnown, expected) => {
    // One entry per request: the first two fill the list, the rest answer the search. B2 has since
    // moved to the top; it must not be added, as only A1 is being looked for.
    const pages = [[{ order_no: 'B1', order_status: 1 }], [{ order_no: 'A1', order_status: 1 }], ...later]
    const orders = useOrderLists({
      request: () => {
        const rows = pages.shift()
        // Once the pages run out, a request counts as failed, so the search can't tell whether A1
        // still exists and must keep it.
        return Object.assign(rows ? Promise.resolve(rows) : new Promise<Order[]>(() => {}), { ended: Promise.resolve(rows ? 'reply' as const : 'failed' as const) })
      },
      rows: (rows: Order[]) => rows, id: ({ order_no }) => order_no, pageSize: 1, wait: 0,
    })
    orders.open()
    await settled()
    await orders.list.more()
    expect(await orders.reread(orders.find('A1')!)).toBe(isKnown)
    expect(orders.list.rows.map(({ order_no, order_status }) => `${order_no} ${order_status}`)).toEqual(expected)
  })

  it('clear the other tabs when the filter changes', async () => {
    const orders = await openTabs()
    // The second tab was opened last, so it is the one that reloads and has its row again.
    await orders.reload({ empty: true })
    expect(orders.lists.map(({ rows, loadStatus }) => [rows.length, loadStatus])).toEqual([[0, 'loading'], [1, 'nomore']])
  })
})
