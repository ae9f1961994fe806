/** Lets the user pick files. Resolves with object URLs that stay valid while the client runs. */
export function pickFiles(accept: string, count: number, capture = false): Promise<string[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: count > 1, hidden: true })
  if (capture) input.setAttribute('capture', 'environment')
  // Outside the document, WebKit may collect the input as garbage while its picker is open: nothing would come back.
  document.body.append(input)
  return new Promise<string[]>(resolve => {
    input.onchange = () => resolve([...(input.files ?? [])].slice(0, count).map(file => URL.createObjectURL(file)))
    input.oncancel = () => resolve([])
    input.click()
  }).finally(() => input.remove())
}

/** Converts a blob URL to a data URL: native code can't read blobs in the web view's memory. */
export async function asDataAddress(address: string): Promise<string> {
  const blob = await (await fetch(address)).blob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}

/** The URL under which the web view can load a downloaded file. */
export async function localAddress(path: string): Promise<string> {
  return __PHONE__ ? (await import('@capacitor/core')).Capacitor.convertFileSrc(path) : path
}
