/** Exposes the packaged phone services on `window` for the tests. */
import { upload } from '@/api/client'
import { album } from '@/phone/album'
import { app, onForegroundChange } from '@/phone/app'
import { apps } from '@/phone/apps'
import { clipboard } from '@/phone/clipboard'
import { dialler } from '@/phone/dialler'
import { downloads } from '@/phone/downloads'
import { sendRequest } from '@/phone/http'
import { location } from '@/phone/location'
import { network, onNetworkChange } from '@/phone/network'
import { payment, paymentApps } from '@/phone/payment'
import { permissions } from '@/phone/permissions'
import { rewardAdvert } from '@/phone/rewardAdvert'
import { scanner } from '@/phone/scanner'
import { systemShare } from '@/phone/share'
import { signIn } from '@/phone/signIn'
import { openStorage, storage } from '@/phone/storage'
import { lightenStatusBar, openSystem, readSystem } from '@/phone/system'
import { taobao } from '@/phone/taobao'
import { weChat } from '@/phone/weChat'
import { openWebPage } from '@/phone/webPage'

await Promise.all([openStorage(), openSystem()])

const services = {
  album, app, apps, clipboard, dialler, downloads, location, network, payment, paymentApps, permissions, rewardAdvert, scanner,
  systemShare, signIn, storage, taobao, weChat,
}
const others = { lightenStatusBar, onForegroundChange, onNetworkChange, openWebPage, readSystem, sendRequest, upload }

export type PhoneServices = typeof services & typeof others

declare global {
  interface Window {
    services: PhoneServices
    /** "album.savePicture" and so on. */
    serviceMethods: string[]
  }
}
window.services = { ...services, ...others }
window.serviceMethods = Object.entries(services).flatMap(([name, service]) => Object.keys(service).map(method => `${name}.${method}`))
