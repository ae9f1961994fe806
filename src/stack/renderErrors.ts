/**
 * Whether an error that `onErrorCaptured` reports was thrown while rendering: Vue then drops the component. It gives the origin as text in
 * development, and as a link that ends in a code in production.
 */
export const isRenderError = (origin: string) =>
  /^(setup function|render function|component update)$|runtime-(0|1|15)$/.test(origin)
