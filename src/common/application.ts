import { ref } from 'vue'
import { requestClient, type CallOptions } from '@/api'
import { clientEvents, nameSender } from '@/api/client'
import { fetchSid, renewOnlyIf, sessionEvents, sidPause } from '@/api/session'
import { network, onNetworkChange } from '@/phone/network'
import { storage } from '@/phone/storage'
import { hideLoading, hideToast, toast } from '@/stack/feedback'
import { homeRoute } from '@/stack/pages'
import { relaunch, topPage, whenArrived } from '@/stack/stack'
import { offerCopiedGoods } from './copiedGoods'
import { demandLogin, mayRenewSession, senderNow, withQuery } from './navigation'
import { getDefaultConfig } from './settings'

export const globalData = {
  requestClient,
  /** Set by the home page once its template has loaded. */
  indexLoad: false,
}

/** Turns the request client's events into toasts, navigation and hiding the loading indicator. */
clientEvents.on('ended', hideLoading)
clientEvents.on('message', ({ text, mask }) => toast(text, { mask }))
clientEvents.on('blocked', text => void relaunch(withQuery('/pages/webview/illegal', { name: text })))

nameSender(senderNow)
renewOnlyIf(mayRenewSession)

sessionEvents.on('renewed', async renewal => {
  void getDefaultConfig({ recovers: false })
  if (renewal.mode === 2) return void (mayRenewSession(renewal) && demandLogin(renewal.guest && renewal.sender))
  await whenArrived() // At launch the response can arrive before the first page is open.
  const page = topPage()
  if (renewal.mode === 1 && page?.route === homeRoute) page.exposed.getMpTemplate?.('refresh' as never)
  else void relaunch(`/${homeRoute}`)
})

export function launch(): void {
  storage.remove('platformBar')
  storage.remove('incode')
  void network.type().then(type => {
    if (type === 'none') toast('当前无网络', { duration: 1500 })
  })
  onNetworkChange(connected => {
    if (!connected) return toast('网络已断开', { duration: 1500 })
    hideToast()
    if (sessionLost.value) getSid({ warning: false })
  })
  if (storage.get('uSid')) void getDefaultConfig()
  else getSid()
}

/** There is no session yet, and the last attempt to get one has failed. */
export const sessionLost = ref(false)
let nextAttempt: ReturnType<typeof setTimeout> | undefined

/**
 * Fetches a session, and retries until there is one: every page needs it, and iOS blocks a new app's network access until the user allows
 * it.
 */
export function getSid(options?: CallOptions): void {
  if (storage.get('uSid')) return void (sessionLost.value = false) // A renewal has fetched one meanwhile.
  const call = fetchSid(options)
  void call.then(reply => {
    if (reply.code === 200) void getDefaultConfig()
  })
  void call.ended.then(() => {
    sessionLost.value = !storage.get('uSid')
    clearTimeout(nextAttempt)
    if (sessionLost.value) nextAttempt = setTimeout(() => getSid({ warning: false }), sidPause)
  })
}

/** Checks the clipboard for goods that earn the user a commission. */
export const getTaoke = () => void (globalData.indexLoad && offerCopiedGoods())
