/** Lets the person pick files; each is answered as an address that lives as long as the client. */
export function pickFiles(accept: string, count: number, capture = false): Promise<string[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: count > 1 })
  if (capture) input.setAttribute('capture', 'environment')
  return new Promise(resolve => {
    input.onchange = () => resolve([...(input.files ?? [])].slice(0, count).map(file => URL.createObjectURL(file)))
    input.oncancel = () => resolve([])
    input.click()
  })
}

/** The phone's side of the bridge can't read what the web view holds in memory. */
export async function asDataAddress(address: string): Promise<string> {
  const blob = await (await fetch(address)).blob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}

/** Where the web view finds what a download has left on the phone. */
export async function localAddress(path: string): Promise<string> {
  return __PHONE__ ? (await import('@capacitor/core')).Capacitor.convertFileSrc(path) : path
}
