/** Sizes that operators set arrive as numbers or as numeral texts; anything else counts as 0. */
type Size = number | string | null | undefined

const number = (size: Size): number => Number.parseFloat(String(size)) || 0

/** The screen measure: n 750ths of the phone's width, as a CSS length. */
export const u = (size: Size): string => `calc(var(--u) * ${number(size)})`

export const px = (size: Size): string => `${number(size)}px`

/** The screen measure in px, for canvases and scroll positions. */
export const uToPx = (size: Size): number =>
  (number(size) * (document.getElementById('app')?.clientWidth || Math.min(innerWidth, 480))) / 750
