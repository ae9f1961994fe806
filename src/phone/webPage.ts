export interface WebPageEvents {
  /** Each time a document has loaded; a script can be run in it, where its origin allows that. */
  loaded: (run: (script: string) => void) => void
  /** The person has closed it by the phone's own means. */
  closed: () => void
}

/** Shows a web page inside the client until the returned function is called. */
export const openWebPage: (address: string, box: HTMLElement, events: WebPageEvents) => () => void = __PHONE__ ? cover : fill

/** A phone shows it in a view of its own, since many sites refuse to be framed. */
function cover(address: string, _: HTMLElement, { loaded, closed }: WebPageEvents) {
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
    await view.addListener('closeEvent', () => {
      end()
      closed()
    })
    // The phone's back key goes back through the site before it leaves it.
    const look = { showArrow: true, useTopInset: true, activeNativeNavigationForWebview: true }
    if (open) await view.openWebView({ url: address, title: new URL(address).hostname, ...look })
  }).catch(error => {
    console.warn('No web page', error)
    closed()
  })
  return end
}

function fill(address: string, box: HTMLElement, { loaded }: WebPageEvents) {
  const frame = Object.assign(document.createElement('iframe'), { src: address, title: address })
  // It may do what a web page does, but not take the client's place.
  frame.sandbox.add(
    'allow-scripts', 'allow-same-origin', 'allow-forms', 'allow-modals', 'allow-popups',
    'allow-popups-to-escape-sandbox', 'allow-downloads',
  )
  frame.addEventListener('load', () => loaded(script => {
    const { contentDocument } = frame
    contentDocument?.head.append(Object.assign(contentDocument.createElement('script'), { textContent: script }))
  }))
  box.append(frame)
  return () => frame.remove()
}
