/** True in a build for the phone package. */
declare const __PHONE__: boolean

/** An id, a price, a count: the backend writes them as numbers or as texts, as it happens. */
type Amount = number | string

interface ImportMetaEnv {
  readonly [setting: `VITE_${string}`]: string | undefined
}
