import { describe, expect, it } from 'vitest'
import { fromFragment, PageQuery, parseAddress, toFragment, withQuery } from './address'

describe('addresses written by hand', () => {
  const params = { title: '满100减20 & 50%"off"?', url: 'https://a.cn/x?a=1&b=2#top', list: [1, { a: ']' }] }

  it('keeps raw JSON intact, including its "&", "%", "?" and "#"', () => {
    const { route, query } = parseAddress(`/pages/custom/custom?params=${JSON.stringify(params)}&from=home`)
    expect(route).toBe('pages/custom/custom')
    expect(query.json('params')).toEqual(params)
    expect(query.text('from')).toBe('home')
  })

  it('decodes values encoded by the client exactly once', () => {
    const { query } = parseAddress(withQuery('/pages/a/b', { params, word: 'a%20b&c', empty: undefined, no: 0 }))
    expect(query.json('params')).toEqual(params)
    expect(query.text('word')).toBe('a%20b&c')
    expect(query.names).toEqual(['params', 'word', 'no'])
  })

  it.each([
    ['word=100%', 'word', '100%'],
    ['word=%E4%BD%A0', 'word', '你'],
    ['a=1&word=b=c?d', 'word', 'b=c?d'],
    ['word={broken&x=1', 'word', '{broken'],
    ['flag&word=', 'word', ''],
  ])('%s', (source, name, value) => {
    expect(new PageQuery(source).text(name)).toBe(value)
  })

  it('returns an unencoded URL together with its own query', () => {
    expect(parseAddress('/pages/webview/webview?url=https://a.cn/?x=1&y=2').query.rest('url')).toBe('https://a.cn/?x=1&y=2')
  })

  it('survives a round trip through the URL fragment', () => {
    const path = `/pages/order/list?status=1&params=${JSON.stringify(params)}&done=%2525`
    expect(fromFragment(toFragment(path))).toBe(path)
    expect(toFragment('/pages/order/list?status=1')).toBe('#/pages/order/list?status=1')
  })
})
