/** True in a build for the phone package. */
declare const __PHONE__: boolean

interface ImportMetaEnv {
  readonly [setting: `VITE_${string}`]: string | undefined
}
