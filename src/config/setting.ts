declare global {
  /** The operator's settings, embedded in a phone package. */
  var operatorSettings: Record<string, string> | undefined
}

/** Reads a setting from the phone package, else from its VITE_… environment variable. The README lists them. */
export const setting = (name: string, fallback = ''): string =>
  globalThis.operatorSettings?.[name] || import.meta.env[`VITE_${name}`] || fallback
