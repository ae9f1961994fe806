/** The state of the simulated phone in a browser. Tests set it up before or while the client runs. */
export interface SimulatedPhone {
  system: 'android' | 'ios'
  systemVersion: string
  statusBarHeight: number
  /** Outside apps that are installed: package names, schemes ("taobao") or both. */
  apps: string[]
  /** Preset results, keyed by "service" or "service.method": a value, or a function of the arguments. */
  answers: Record<string, unknown>
  calls: { service: string; method: string; args: unknown[] }[]
}

declare global {
  interface Window {
    phone: SimulatedPhone
  }
}

/** On any other host the client serves real users, who must not be able to fake a payment or an identity. */
export const onDevelopmentMachine = () => /^(localhost|127\.[\d.]+|\[::1\])$/.test(location.hostname)

/* Initialised on first use, so that a phone build contains none of it. */
export const simulatedPhone = (): SimulatedPhone => {
  const given: Partial<SimulatedPhone> = window.phone ?? {}
  if (given.calls && given.answers && given.apps) return window.phone
  const system = given.system ?? (/[?&]phone=ios\b/.test(location.search) ? 'ios' : 'android')
  return (window.phone = Object.assign(given, {
    system,
    systemVersion: given.systemVersion ?? '16.1.2',
    // On any other host a real phone's browser may show the client, below the real status bar.
    statusBarHeight: given.statusBarHeight ?? (onDevelopmentMachine() ? { android: 24, ios: 44 }[system] : 0),
    apps: given.apps ?? [],
    answers: given.answers ?? {},
    calls: given.calls ?? [],
  }))
}

/**
 * Creates a simulated service. Each call is recorded and returns the preset answer, or else goes to the service's simulator. Pass an
 * `import()` of it only if it opens no file picker or window and doesn't copy: browsers allow that only in the same task as a tap.
 */
export function simulated<Service extends object>(service: string, simulator: Service | (() => Promise<{ default: Service }>)) {
  return new Proxy({} as Service, {
    get: (_, method: string) => async (...args: unknown[]) => {
      const { answers, calls } = simulatedPhone()
      calls.push({ service, method, args })
      const key = [`${service}.${method}`, service].find(name => name in answers)
      if (key) {
        const answer = answers[key]
        return typeof answer === 'function' ? answer(...args) : answer
      }
      const methods = typeof simulator === 'function' ? (await simulator()).default : simulator
      return (methods as Record<string, (...args: unknown[]) => unknown>)[method]!(...args)
    },
  })
}
