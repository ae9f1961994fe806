/** A code's modules, row by row; true is dark. */
type Modules = readonly (readonly boolean[])[]

/** Includes a white border of `border` modules, which scanners need. */
export async function qrModules(text: string, border = 2): Promise<Modules> {
  const { encodeQR } = await import('qr')
  return encodeQR(text, 'raw', { ecc: 'medium', border })
}

/** Code 128, which encodes ASCII text of any length. */
export async function barModules(text: string): Promise<Modules> {
  const { default: JsBarcode } = await import('jsbarcode')
  const drawn: { encodings?: { data: string }[] } = {}
  JsBarcode(drawn, text, { format: 'CODE128' })
  const edge = Array<boolean>(10).fill(false)
  return [[...edge, ...[...drawn.encodings![0]!.data].map(bar => bar === '1'), ...edge]]
}

/** The dark modules as one SVG path, one unit per module. */
export const outline = (modules: Modules): string => modules.map((line, y) =>
  line.map((dark, x) => (dark && !line[x - 1] ? `M${x} ${y}h${runFrom(line, x)}v1H${x}z` : '')).join('')).join('')

function runFrom(line: readonly boolean[], start: number): number {
  const end = line.indexOf(false, start)
  return (end < 0 ? line.length : end) - start
}

/** A QR code on a canvas, for drawing into a poster. */
export async function drawQrCode(text: string, { size }: { size: number }): Promise<HTMLCanvasElement> {
  const modules = await qrModules(text)
  const canvas = Object.assign(document.createElement('canvas'), { width: size, height: size })
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, size, size)
  context.fillStyle = '#000'
  // Rounds each module's edges to whole pixels, so that neighbours meet exactly.
  const edge = (module: number) => Math.round(module * size / modules.length)
  modules.forEach((line, y) => line.forEach((dark, x) => {
    if (dark) context.fillRect(edge(x), edge(y), edge(x + 1) - edge(x), edge(y + 1) - edge(y))
  }))
  return canvas
}
