import { build } from '@/config'
import { withPlugin } from './native'
import { simulated } from './simulated'
import simulator from './simulator/taobao'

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

/** The Taobao SDK. Calls resolve with null in a package that doesn't include it. */
export interface Taobao {
  /** Initialises the SDK. Resolves with whether this package includes it. */
  init(): Promise<boolean>
  login(): Promise<TaobaoAnswer | null>
  taobaoOauth(options: { url: string }): Promise<TaobaoAnswer | null>
  detailPage(options: { url: string; openType: string | number }): Promise<TaobaoAnswer | null>
}

const use = <Result>(call: (plugin: TaobaoPlugin) => Promise<Result>) => withPlugin(build.taobaoPlugin, call)

export const taobao: Taobao = __PHONE__
  ? {
      // Any result, even an error, shows that the SDK is present.
      init: async () => (await use(plugin => plugin.init({}).then(() => true, () => true))) ?? false,
      login: () => use(plugin => plugin.login({})),
      taobaoOauth: options => use(plugin => plugin.taobaoOauth(options)),
      detailPage: options => use(plugin => plugin.detailPage(options)),
    }
  : simulated<Taobao>('taobao', simulator)
