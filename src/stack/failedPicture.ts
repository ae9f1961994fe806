const svg = (width: number, height: number, content = '') => `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`,
)}`

/** A light placeholder picture of this size with the label on it, wrapped for the largest font size. */
function labelPlate(label: string, width: number, height: number): string {
  const signs = [...label].slice(0, 12)
  const sizeWith = (lines: number) => Math.min(14, width * 0.86 / Math.ceil(signs.length / lines), height * 0.8 / lines)
  const lines = [1, 2, 3].reduce((best, count) => (sizeWith(count) > sizeWith(best) ? count : best))
  const size = sizeWith(lines)
  const perLine = Math.ceil(signs.length / lines)
  const texts = Array.from({ length: lines }, (_, line) => {
    const words = signs.slice(line * perLine, (line + 1) * perLine).map(sign => `&#${sign.codePointAt(0)};`).join('')
    return `<text x="50%" y="${height / 2 + ((line - (lines - 1) / 2) * 1.1 + 0.36) * size}">${words}</text>`
  })
  return svg(width, height, `<rect x=".5" y=".5" width="${width - 1}" height="${height - 1}" rx="${Math.min(12, width / 5)}" fill="#fff" stroke="#d9d3ce"/>` +
    `<g font-family="sans-serif" font-size="${size}" fill="#231f1c" text-anchor="middle">${texts.join('')}</g>`)
}

/**
 * Handles the `error` event of any picture on a page. If the picture is all that a control shows, the control's label
 * (`aria-label`, else `alt`) takes its place. Any other picture stays blank instead of showing the browser's broken-image icon.
 * Only `src` is replaced, so the page's styles still apply and a new `src` loads as usual.
 */
export function replaceFailedPicture({ target: image }: Event): void {
  if (!(image instanceof HTMLImageElement) || image.src.startsWith('data:image/svg')) return
  const control = image.closest<HTMLElement>('button, a, [role=button], [role=link]')
  const label = control && !control.textContent?.trim() && (control.getAttribute('aria-label') || image.alt)
  if (label) {
    // A picture without a fixed height has collapsed: use the control's size then, or else the minimum tap size.
    const box = image.offsetHeight > 20 ? image : control
    image.src = labelPlate(label, box.offsetWidth || 44, box.offsetHeight > 20 ? box.offsetHeight : 44)
  } else if (image.offsetHeight) image.src = svg(1, 1)
}
