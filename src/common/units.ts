/** Sizes set by operators arrive as numbers or numeric strings. Anything else counts as 0. */
type Size = number | string | null | undefined

const number = (size: Size): number => Number.parseFloat(String(size)) || 0

/** Converts design units (1/750 of the phone's width) to a CSS length. */
export const u = (size: Size): string => `calc(var(--u) * ${number(size)})`

export const px = (size: Size): string => `${number(size)}px`

/** Converts design units to px, for canvases and scroll positions. */
export const uToPx = (size: Size): number =>
  (number(size) * (document.getElementById('app')?.clientWidth || Math.min(innerWidth, 480))) / 750
