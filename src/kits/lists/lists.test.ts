// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import type { CallEnd } from '@/api'
import ListRow from './ListRow'
import { usePagedList } from './pagedList'

/** A fake backend that responds when the test tells it to. */
function calls() {
  const open: { fields: unknown; answer: (data: unknown) => Promise<void>; fail: () => Promise<void> }[] = []
  const send = <Reply>(fields: unknown) => {
    let resolve!: (reply: Reply) => void
    let end!: (how: CallEnd) => void
    const call = Object.assign(new Promise<Reply>(done => (resolve = done)), {
      ended: new Promise<CallEnd>(done => (end = done)),
    })
    const settled = () => new Promise<void>(done => setTimeout(done))
    open.push({
      fields,
      answer: data => (resolve(data as Reply), end('reply'), settled()),
      fail: () => (end('failed'), settled()),
    })
    return call
  }
  return { open, send }
}

describe('a paged list', () => {
  const setUp = () => {
    const { open, send } = calls()
    const filter = { value: 'a' }
    const list = usePagedList({
      request: page => send<number[]>({ page, filter: filter.value }),
      rows: rows => rows,
      pageSize: 3,
      id: row => row,
    })
    return { open, filter, list }
  }

  it('retries the page that failed, not the next one', async () => {
    const { open, list } = setUp()
    void list.reload()
    await open[0]!.answer([1, 2, 3])
    void list.more()
    void list.more()
    await open[1]!.fail()
    expect(list).toMatchObject({ rows: [1, 2, 3], failed: true, loadStatus: 'loadmore' })
    void list.more()
    void list.retry()
    void list.retry()
    await open[2]!.answer([4])
    expect(open.map(call => (call.fields as { page: number }).page)).toEqual([1, 2, 2])
    expect(list).toMatchObject({ rows: [1, 2, 3, 4], failed: false, loadStatus: 'nomore' })
  })

  it('is empty if the response data is null', async () => {
    const { open, send } = calls()
    const list = usePagedList({ request: page => send<{ data: { list: number[] } }>({ page }), rows: ({ data }) => data.list })
    void list.reload()
    await open[0]!.answer({ code: 200, data: null })
    expect(list).toMatchObject({ rows: [], failed: false, loadStatus: 'nomore' })
  })

  it('treats a refusal as a failure, not as the end of the list', async () => {
    const { open, list } = setUp()
    void list.reload()
    await open[0]!.answer({ code: 500, data: { errMsg: '服务器开小差了' } })
    expect(list).toMatchObject({ rows: [], failed: true, loadStatus: 'loadmore' })
  })

  it('keeps the backend\'s error message and retries when the network is back', async () => {
    const { open, list } = setUp()
    void list.reload()
    await open[0]!.answer({ code: 500, msg: '服务器开小差了' })
    expect(list).toMatchObject({ rows: [], failed: true, reason: '服务器开小差了' })
    window.dispatchEvent(new Event('online'))
    await open[1]!.answer([1])
    expect(list).toMatchObject({ rows: [1], failed: false, reason: '' })
    window.dispatchEvent(new Event('online'))
    expect(open).toHaveLength(2)
  })

  it('drops a late response for an earlier filter', async () => {
    const { open, filter, list } = setUp()
    void list.reload()
    filter.value = 'b'
    void list.reload()
    await open[1]!.answer([7, 8])
    await open[0]!.answer([1, 2, 3])
    expect(list).toMatchObject({ rows: [7, 8], loadStatus: 'nomore' })
  })

  it('requests later pages with the filters of the first one, even after a failure', async () => {
    const { open, send } = calls()
    let typed = 'a'
    const list = usePagedList({
      filters: () => typed,
      request: (page, _, filter) => send<number[]>(`${filter}${page}`),
      rows: rows => rows,
      pageSize: 1,
    })
    void list.reload()
    typed = 'b'
    await open[0]!.fail()
    void list.retry()
    await open[1]!.answer([1])
    void list.more()
    await open[2]!.answer([2])
    void list.reload()
    expect(open.map(({ fields }) => fields)).toEqual(['a1', 'a1', 'a2', 'b1'])
  })

  it('retries a failed prepare step and ignores its response for an earlier filter', async () => {
    const { open, send } = calls()
    let filter = 'a'
    let category: string | undefined
    const list = usePagedList({
      async prepare(need) {
        category ??= (await need(send<string[]>(filter)))[0]
        return category !== undefined
      },
      request: () => send<number[]>(category),
      rows: rows => rows,
    })
    void list.reload()
    await open[0]!.fail()
    expect(list).toMatchObject({ failed: true, loadStatus: 'loadmore' })
    void list.retry()
    filter = 'b'
    void list.reload()
    await open[1]!.answer(['one'])
    await open[2]!.answer(['two'])
    await open[3]!.answer([1])
    expect(open.map(call => call.fields)).toEqual(['a', 'a', 'b', 'two'])
    expect(list).toMatchObject({ rows: [1], loadStatus: 'nomore' })

    category = undefined
    void list.reload()
    await open[4]!.answer([])
    expect(list).toMatchObject({ rows: [], loadStatus: 'nomore' })
  })

  it('neither skips nor repeats a row after one was removed', async () => {
    const { open, list } = setUp()
    void list.reload()
    await open[0]!.answer([1, 2, 3])
    list.remove(row => row === 2)
    void list.more()
    expect(open[1]!.fields).toMatchObject({ page: 1 })
  })

  it.each([
    ['drops a row that has moved on to the next page', [{ id: 1 }, { id: 2 }], [{ id: '2' }, { id: 3 }], 3],
    ['keeps rows that come without an id', [{}, { id: 0 }], [{}, { id: 0 }], 4],
  ])('%s', async (_, first, second, count) => {
    const { open, send } = calls()
    const list = usePagedList({ request: page => send<{ id?: Id }[]>(page), rows: rows => rows, pageSize: 2, id: row => row.id })
    void list.reload()
    await open[0]!.answer(first)
    void list.more()
    await open[1]!.answer(second)
    expect(list.rows).toHaveLength(count)
  })

  it('goes on past a page of known rows, but not for ever', async () => {
    const { open, list } = setUp()
    void list.reload()
    await open[0]!.answer([1, 2, 3])
    void list.more()
    await open[1]!.answer([1, 2, 3]) // Three new rows have been added at the top.
    await open[2]!.answer([4, 5, 6])
    expect(list).toMatchObject({ rows: [1, 2, 3, 4, 5, 6], loadStatus: 'loadmore' })
    void list.more()
    for (const call of [3, 4, 5, 6]) await open[call]!.answer([4, 5, 6])
    expect(open).toHaveLength(7)
    expect(list.loadStatus).toBe('loadmore')
  })

  it('keeps its rows however many are removed one by one', async () => {
    const { open, list } = setUp()
    void list.reload()
    await open[0]!.answer([1, 2, 3])
    void list.more()
    await open[1]!.answer([4, 5, 6])
    for (const gone of [1, 2]) list.remove(row => row === gone)
    void list.more()
    expect(open[2]!.fields).toMatchObject({ page: 2 })
    await open[2]!.answer([6, 7, 8])
    expect(list.rows).toEqual([3, 4, 5, 6, 7, 8])
  })

  it('that was left open is read again without moving the user', async () => {
    const { open, send } = calls()
    const list = usePagedList({
      request: page => send<[id: number, state: string][]>(page), rows: rows => rows, pageSize: 2, id: ([id]) => id,
    })
    void list.reload()
    await open[0]!.answer([[1, 'new'], [2, 'new']])
    void list.refresh()
    await open[1]!.fail()
    expect(list).toMatchObject({ rows: [[1, 'new'], [2, 'new']], failed: false, loadStatus: 'loadmore' })
    void list.refresh()
    await open[2]!.answer([[3, 'new'], [1, 'sent']])
    expect(list.rows).toEqual([[3, 'new'], [1, 'sent']])

    void list.more()
    await open[3]!.answer([[2, 'new']])
    void list.refresh()
    await open[4]!.answer([[4, 'new'], [3, 'sent']])
    expect(list.rows).toEqual([[3, 'sent'], [1, 'sent'], [2, 'new']])
  })

  it('stays as long as it was if it can\'t be reloaded, and is updated in place once the network is back', async () => {
    const { open, send } = calls()
    const list = usePagedList({
      request: page => send<[id: number, state: string][]>(page), rows: rows => rows, pageSize: 1, id: ([id]) => id,
    })
    void list.reload()
    await open[0]!.answer([[1, 'new']])
    void list.more()
    await open[1]!.answer([[2, 'new']])
    void list.reload({ again: true })
    await open[2]!.fail()
    expect(list).toMatchObject({ rows: [[1, 'new'], [2, 'new']], failed: false, loadStatus: 'loadmore' })
    window.dispatchEvent(new Event('online'))
    await open[3]!.answer([[1, 'sent']])
    void list.more()
    await open[4]!.answer([[3, 'new']])
    expect(open.map(({ fields }) => fields)).toEqual([1, 2, 1, 1, 3])
    expect(list.rows).toEqual([[1, 'sent'], [2, 'new'], [3, 'new']])
  })

  it('offers to try again if it can\'t be reloaded after it was cleared', async () => {
    const { open, send } = calls()
    const list = usePagedList({ request: page => send<number[]>(page), rows: rows => rows, pageSize: 1 })
    void list.reload()
    await open[0]!.answer([1])
    void list.more()
    await open[1]!.answer([])
    list.clear()
    void list.reload({ again: true })
    await open[2]!.fail()
    expect(list).toMatchObject({ rows: [], failed: true })
  })

  it('that learns of a change while it loads is read again: the first response may be older', async () => {
    const { open, list } = setUp()
    void list.reload()
    void list.refresh()
    await open[0]!.answer([1])
    await open[1]!.answer([2])
    expect(list.rows).toEqual([2])
  })

  it('that was left open keeps its rows if some come without an id', async () => {
    const { open, send } = calls()
    const list = usePagedList({
      request: page => send<({ id?: Id; name: string } | null)[]>(page), rows: rows => rows, pageSize: 2, id: row => row!.id,
    })
    void list.reload()
    await open[0]!.answer([{ name: 'a' }, { id: 1, name: 'b' }])
    void list.more()
    await open[1]!.answer([{ name: 'c' }])
    void list.refresh()
    await open[2]!.answer([null, { name: 'a' }, { id: 1, name: 'd' }])
    expect(list.rows.map(row => row!.name)).toEqual(['a', 'd', 'c'])
  })

  it('can be retried after a malformed response', async () => {
    const { open, list } = setUp()
    const asked = list.reload()
    void open[0]!.answer({ not: 'rows' })
    await expect(asked).rejects.toThrow()
    expect(list).toMatchObject({ failed: true, loadStatus: 'loadmore' })
    void list.retry()
    await open[1]!.answer([1])
    expect(list.rows).toEqual([1])
  })
})

it('leaves out a row that throws, until its data changes', async () => {
  const reported = vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  type Row = { name?: string }
  const Name = ({ row }: { row: Row }) => row.name!.trim()
  const rows = shallowRef<Row[]>([{ name: 'a' }, {}, { name: 'c' }])
  const root = document.createElement('div')
  createApp(() => rows.value.map((row, key) => h(ListRow, { key, of: row }, () => [h('i', 'x'), h(Name, { row })]))).mount(root)
  await nextTick()
  expect(root.textContent).toBe('xaxc')
  expect(reported).toHaveBeenCalledOnce()

  rows.value = [{ name: 'a' }, { name: 'b' }, { name: 'c' }]
  await nextTick()
  expect(root.textContent).toBe('xaxbxc')
  vi.restoreAllMocks()
})
