declare global {
  /** The operator's settings, embedded in a phone package. */
  var operatorSettings: Record<string, string> | undefined
}

/**
 * Reads a setting: in a phone package from the operator's file, else from its VITE_… environment variable. The README lists them. A package
 * never takes a variable of the machine that built it.
 */
export const setting = (name: string, fallback = ''): string =>
  globalThis.operatorSettings?.[name] || (__PHONE__ ? '' : import.meta.env[`VITE_${name}`]) || fallback
