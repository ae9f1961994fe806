import { isRefusedNatively } from './http'
import { network } from './network'
import { readSystem } from './system'

export interface WebPageEvents {
  /** Called after each document load. `run` executes a script in it; that and `title` only work if its origin allows access. */
  loaded: (run: (script: string) => void, title?: string) => void
  /** The site is unreachable. The phone's own error page for that isn't fit to show. */
  failed: () => void
  /** The user has closed the view with its native controls. */
  closed: () => void
}

/**
 * Requests the site's root instead of the URL, which may be single-use. If the native client can't request the site, it counts as
 * unreachable only when the phone is offline.
 */
async function isDead(address: string): Promise<boolean> {
  if (isRefusedNatively(address)) return await network.type() === 'none'
  return fetch(new URL('/', address), { mode: 'no-cors' }).then(() => false, () => true)
}

/** Shows a web page inside the client until the returned function is called. */
export const openWebPage: (address: string, box: HTMLElement, events: WebPageEvents) => () => void = __PHONE__ ? cover : fill

/** On a phone, uses a native web view, because many sites refuse to be framed. */
function cover(address: string, _: HTMLElement, { loaded, failed, closed }: WebPageEvents) {
  let open = true
  /** The windows that the site has opened. They report the same events. */
  const popups = new Set<string | undefined>()
  const browser = import('@capgo/inappbrowser').then(({ InAppBrowser }) => [InAppBrowser] as const)
  const end = () => {
    if (!open) return
    open = false
    void browser.then(async ([view]) => {
      await view.removeAllListeners()
      for (const id of popups) await view.close({ id })
      await view.close()
    }).catch(() => 'It has closed by itself')
  }
  void browser.then(async ([view]) => {
    await view.addListener('popupWindowOpened', ({ id }) => void popups.add(id))
    await view.addListener('browserPageLoaded', ({ id }) => {
      if (!popups.has(id)) loaded(code => void view.executeScript({ code }))
    })
    // This event also fires for a picture that fails to load.
    await view.addListener('pageLoadError', ({ id }) => {
      if (!popups.has(id)) void isDead(address).then(dead => dead && open && failed())
    })
    await view.addListener('closeEvent', ({ id }) => {
      if (popups.delete(id)) return
      end()
      closed()
    })
    // The bar shows the current host, also after navigating to another site: Android does so if there is no title, iOS replaces the title
    // with it.
    const title = readSystem().osName === 'ios' ? new URL(address).hostname : ''
    // The back key goes back through the site's history before it closes the view.
    const look = { showArrow: true, useTopInset: true, activeNativeNavigationForWebview: true, openBlankTargetInWebView: true }
    if (open) await view.openWebView({ url: address, title, ...look })
  }).catch(error => {
    console.warn('No web page', error)
    closed()
  })
  return end
}

function fill(address: string, box: HTMLElement, { loaded, failed }: WebPageEvents) {
  const frame = Object.assign(document.createElement('iframe'), { src: address, title: address })
  // Sandbox other origins so that they can't navigate the client's window. A same-origin page could escape a sandbox anyway.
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
