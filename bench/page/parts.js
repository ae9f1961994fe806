// Helpers shared by the hand-written pages.
import { md5 } from 'js-md5'

const kept = key => JSON.parse(localStorage.getItem(key) ?? 'null')

export async function request(path, fields, method = 'GET') {
  const headers = {
    'u-pmid': '12', 'u-sid': kept('uSid'), 'u-t': String(Math.floor(Date.now() / 1000)),
    'u-ua': 'android.*MicroMessenger.*android', 'u-uid': kept('userInfo').no, 'u-ver': '1.0.6',
  }
  headers['u-sign'] = md5(Object.entries(headers).flat().join(''))
  const query = fields ? `?${new URLSearchParams(fields)}` : ''
  const response = await fetch(path + query, { method, headers: { ...headers, 'u-dev': navigator.userAgent, 'platform': 'kx' } })
  return (await response.json()).data
}

export const text = value => String(value ?? '').replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)
export const picture = (url, style = '') => `<img src="${text(url)}" alt="" style="${style}">`
