interface QrCodeOptions {
  /** The side, in pixels. */
  size: number
  /** The white edge, in modules; readers need one. */
  border?: number
}

/** Draws a text as a QR code, for a page or into a poster. */
export async function drawQrCode(text: string, { size, border = 2 }: QrCodeOptions): Promise<HTMLCanvasElement> {
  const { encodeQR } = await import('qr')
  const modules = encodeQR(text, 'raw', { ecc: 'medium', border })
  const canvas = Object.assign(document.createElement('canvas'), { width: size, height: size })
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, size, size)
  context.fillStyle = '#000'
  // Each module ends on a whole pixel, where the next one begins.
  const edge = (module: number) => Math.round(module * size / modules.length)
  modules.forEach((line, y) => line.forEach((dark, x) => {
    if (dark) context.fillRect(edge(x), edge(y), edge(x + 1) - edge(x), edge(y + 1) - edge(y))
  }))
  return canvas
}
