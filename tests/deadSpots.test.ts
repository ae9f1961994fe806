import { expect, it } from 'vitest'
import { hallBooks } from '../backend/verticals/hall/books'
import { endpointCatalogue, type EndpointKey } from '../src/api/endpoints'
import { openClient, type Client } from './client'
import { payFromBalance } from './mall'

const button = ({ page }: Client, name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()

interface Change {
  at: string | ((client: Client) => string)
  prepare?: (client: Client) => Promise<void>
  tap: (client: Client) => Promise<void>
  /** What the next tap leads to. */
  after: (client: Client) => Promise<void>
  /** The request that changes something, and those that look up at once what became of it. */
  sends: EndpointKey
  looksUp: EndpointKey[]
}

const pathKeys = Object.fromEntries(Object.entries(endpointCatalogue).map(([key, path]) => [path, key]))

const changes: Record<string, Change> = {
  'an order\'s receipt': {
    at: '/pages/order/list?status=3',
    prepare: client => client.see('确认收货'),
    async tap(client) {
      await client.page.getByText('确认收货', { exact: true }).first().tap()
      await client.page.getByRole('alertdialog').getByText('确认收货', { exact: true }).tap()
    },
    after: client => client.see(/收货成功|已确认收货|获得/),
    sends: 'postOr_confirmReceipt',
    looksUp: ['postOr_orderDetailNew', 'postOr_orderDetailNew', 'postOr_orderDetailNew', 'postOr_orderListNew'],
  },
  'a check-in': {
    at: '/pages/mine/sign',
    prepare: client => client.see('签到赚积分'),
    tap: client => button(client, '签到').tap(),
    after: client => client.see('签到成功'),
    sends: 'getUs_Sign',
    looksUp: ['getUs_signIn'],
  },
  'a new address': {
    at: '/pages/address/edit',
    async prepare(client) {
      await client.page.getByLabel('粘贴地址', { exact: true }).fill('李四 浙江省杭州市西湖区文三路188号3幢602室 13900139000')
      await client.tap('自动识别')
      await client.find('浙江省杭州市西湖区').waitFor() // The example above has more text.
    },
    tap: client => button(client, '确定').tap(),
    after: client => client.arrive('/pages/about/about'),
    sends: 'postAd_add',
    looksUp: ['getAd_List', 'getAd_List', 'getAd_List'],
  },
  'a task\'s payment with points': {
    at: ({ backend: { books } }) => `/task/unionTask/confirmOrder?orderNo=${hallBooks(books).orders.find(({ order_status }) => !order_status)!.order_no}`,
    prepare: client => client.tap(/积分抵扣/),
    tap: client => button(client, '立即支付').tap(),
    async after(client) {
      await payFromBalance(client)
      await client.arrive('/task/unionMine/release')
    },
    sends: 'postTa_utUsePoint',
    looksUp: ['getTa_utWorkerDetail'],
  },
}

it.each(Object.entries(changes))('%s: one tap after a dead spot does it', async (_, { at, prepare, tap, after, sends, looksUp }) => {
  const client = await openClient({ at: '/pages/about/about', signedIn: true, prepare: ({ books }) => void (books.signIn.signed = []) })
  const address = typeof at === 'string' ? at : at(client)
  await client.go(address)
  await client.arrive(address)
  await prepare?.(client)

  let isDead = true
  const lost: EndpointKey[] = []
  client.page.on('requestfailed', request => lost.push(pathKeys[new URL(request.url()).pathname] as EndpointKey))
  await client.page.route(({ pathname }) => isDead && pathname in pathKeys, route => route.abort())
  await tap(client)
  await client.see('网络状态不好')
  await expect.poll(() => lost.filter(key => looksUp.includes(key))).toEqual(looksUp)
  isDead = false
  await tap(client)
  await after(client)
  expect(client.backend.sent(sends)).toHaveLength(1)
})
