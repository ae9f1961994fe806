import { build } from '@/config'
import { withPlugin } from './native'
import { simulated } from './simulated'

export interface TaobaoAnswer {
  code?: number
  msg?: string
  info?: { state?: string; code?: string }
}

interface TaobaoPlugin {
  init(options: object): Promise<TaobaoAnswer>
  login(options: object): Promise<TaobaoAnswer>
  taobaoOauth(options: { url: string }): Promise<TaobaoAnswer>
  detailPage(options: { url: string; openType: string | number }): Promise<TaobaoAnswer>
}

/** The Taobao SDK. Each call answers null in a package that doesn't bring it. */
export interface Taobao {
  /** Whether this package brings the SDK, which this call starts. */
  init(): Promise<boolean>
  login(): Promise<TaobaoAnswer | null>
  taobaoOauth(options: { url: string }): Promise<TaobaoAnswer | null>
  detailPage(options: { url: string; openType: string | number }): Promise<TaobaoAnswer | null>
}

const use = <Result>(call: (plugin: TaobaoPlugin) => Promise<Result>) => withPlugin(build.taobaoPlugin, call)

export const taobao: Taobao = __PHONE__
  ? {
      // What the SDK answers doesn't matter: it is there.
      init: async () => (await use(plugin => plugin.init({}).then(() => true, () => true))) ?? false,
      login: () => use(plugin => plugin.login({})),
      taobaoOauth: options => use(plugin => plugin.taobaoOauth(options)),
      detailPage: options => use(plugin => plugin.detailPage(options)),
    }
  : simulated<Taobao>('taobao', () => import('./simulator/taobao'))
