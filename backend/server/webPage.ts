const path = '/uploads/page'

/** The URL of a mock external page, such as a partner's. The page shows its name and its query parameters. */
export const webPage = (name: string) => `${path}?title=${encodeURIComponent(name)}`

const escape = (text: string) => text.replace(/[&<>"']/g, char => `&#${char.charCodeAt(0)};`)

/** Reports the payment, for payments that are made only on a web page. */
const payButton = `<button onclick="fetch('/provider/paid' + location.search).then(() => { disabled = true; textContent = '支付成功' })">确认付款</button>`

/** Renders the mock page; undefined for any other URL. */
export function drawWebPage({ pathname, searchParams }: URL): string | undefined {
  if (pathname !== path) return undefined
  const [[, title = ''] = [], ...rest] = searchParams
  const name = escape(title)
  const told = rest.map(([key, value]) => `<dt>${escape(key)}<dd>${escape(value)}`).join('')
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${name}</title>
<style>
  body { margin: 0; font: 15px/1.6 system-ui, sans-serif; color: #333; background: #f5f6f8 }
  header { padding: 56px 24px; color: #fff; background: linear-gradient(135deg, #ff8a3c, #f5483b) }
  h1 { margin: 0; font-size: 26px }
  dl { margin: 16px; padding: 16px; background: #fff; border-radius: 12px }
  button { display: block; width: calc(100% - 32px); height: 44px; margin: 16px; border: 0; border-radius: 22px; color: #fff; background: #1677ff; font-size: 16px }
  dt { color: #999; font-size: 13px } dd { margin: 0 0 8px; overflow-wrap: anywhere }
</style>
<header><h1>${name}</h1>平台外的网页</header>${told && `<dl>${told}</dl>`}${searchParams.has('order') ? payButton : ''}</html>`
}
