declare global {
  /** A phone package brings the settings of its operator along. */
  var operatorSettings: Record<string, string> | undefined
}

/** Other builds have theirs from the environment, as VITE_… variables; see the README for their list. */
export const setting = (name: string, fallback = ''): string =>
  globalThis.operatorSettings?.[name] || import.meta.env[`VITE_${name}`] || fallback
