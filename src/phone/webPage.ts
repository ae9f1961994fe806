import { isRefusedNatively } from './http'
import { network } from './network'
import { readSystem } from './system'

export interface WebPageEvents {
  /** Each time a document has loaded. Where its origin allows that, a script can be run in it and its title is known. */
  loaded: (run: (script: string) => void, title?: string) => void
  /** Nobody answers there; what the phone shows for that is its own affair, and no sight. */
  failed: () => void
  /** The person has closed it by the phone's own means. */
  closed: () => void
}

/** Asks for the first page of the site: some addresses serve a single visit. A site that can't be asked is dead only without a network. */
async function isDead(address: string): Promise<boolean> {
  if (isRefusedNatively(address)) return await network.type() === 'none'
  return fetch(new URL('/', address), { mode: 'no-cors' }).then(() => false, () => true)
}

/** Shows a web page inside the client until the returned function is called. */
export const openWebPage: (address: string, box: HTMLElement, events: WebPageEvents) => () => void = __PHONE__ ? cover : fill

/** A phone shows it in a view of its own, since many sites refuse to be framed. */
function cover(address: string, _: HTMLElement, { loaded, failed, closed }: WebPageEvents) {
  let open = true
  const browser = import('@capgo/inappbrowser').then(({ InAppBrowser }) => [InAppBrowser] as const)
  const end = () => {
    if (!open) return
    open = false
    void browser.then(async ([view]) => {
      await view.removeAllListeners()
      await view.close()
    }).catch(() => 'It has closed by itself')
  }
  void browser.then(async ([view]) => {
    await view.addListener('browserPageLoaded', () => loaded(code => void view.executeScript({ code })))
    // It also tells of a picture that is missing.
    await view.addListener('pageLoadError', () => void isDead(address).then(dead => dead && open && failed()))
    await view.addListener('closeEvent', () => {
      end()
      closed()
    })
    // The bar names the host, that of the next site too: Android does so where there is no title, an iPhone in its place.
    const title = readSystem().osName === 'ios' ? new URL(address).hostname : ''
    // The phone's back key goes back through the site before it leaves it.
    const look = { showArrow: true, useTopInset: true, activeNativeNavigationForWebview: true }
    if (open) await view.openWebView({ url: address, title, ...look })
  }).catch(error => {
    console.warn('No web page', error)
    closed()
  })
  return end
}

function fill(address: string, box: HTMLElement, { loaded, failed }: WebPageEvents) {
  const frame = Object.assign(document.createElement('iframe'), { src: address, title: address })
  // Another site may do what a web page does, but not take the client's place. The operator's own could leave a sandbox anyway.
  if (new URL(address).origin !== location.origin) {
    frame.sandbox.add(
      'allow-scripts', 'allow-same-origin', 'allow-forms', 'allow-modals', 'allow-popups',
      'allow-popups-to-escape-sandbox', 'allow-downloads',
    )
  }
  frame.addEventListener('load', () => {
    const { contentDocument } = frame
    loaded(script => {
      contentDocument?.head.append(Object.assign(contentDocument.createElement('script'), { textContent: script }))
    }, contentDocument?.title)
  })
  box.append(frame)
  void isDead(address).then(dead => dead && frame.isConnected && failed())
  return () => frame.remove()
}
