/** The phone that a browser stands in for. Tests set it up before or while the client runs. */
export interface SimulatedPhone {
  system: 'android' | 'ios'
  systemVersion: string
  statusBarHeight: number
  /** Outside apps that are installed: package names, schemes ("taobao") or both. */
  apps: string[]
  /** Answers given ahead, under "service" or "service.method": a value, or a function of the arguments. */
  answers: Record<string, unknown>
  calls: { service: string; method: string; args: unknown[] }[]
}

declare global {
  interface Window {
    phone: SimulatedPhone
  }
}

/** Elsewhere the client serves real users, who must not get to say what was paid or who they are. */
export const onDevelopmentMachine = () => /^(localhost|127\.[\d.]+|\[::1\])$/.test(location.hostname)

/* Set up only where it stands in, so that a phone build carries none of it. */
export const simulatedPhone = (): SimulatedPhone => {
  const given: Partial<SimulatedPhone> = window.phone ?? {}
  if (given.calls && given.answers && given.apps) return window.phone
  return (window.phone = Object.assign(given, {
    system: given.system ?? (/[?&]phone=ios\b/.test(location.search) ? 'ios' : 'android'),
    systemVersion: given.systemVersion ?? '16.1.2',
    statusBarHeight: given.statusBarHeight ?? 0,
    apps: given.apps ?? [],
    answers: given.answers ?? {},
    calls: given.calls ?? [],
  }))
}

/**
 * A service as the simulator plays it: each call is noted, then answered by the answer given ahead,
 * else by the service's own part, which is loaded when it is first needed.
 */
export function simulated<Service extends object>(service: string, part: () => Service | Promise<{ default: Service }>) {
  return new Proxy({} as Service, {
    get: (_, method: string) => async (...args: unknown[]) => {
      const { answers, calls } = simulatedPhone()
      calls.push({ service, method, args })
      const key = [`${service}.${method}`, service].find(name => name in answers)
      if (key) {
        const answer = answers[key]
        return typeof answer === 'function' ? answer(...args) : answer
      }
      const loaded = await part()
      const methods = ('default' in loaded ? loaded.default : loaded) as Record<string, (...args: unknown[]) => unknown>
      return methods[method]!(...args)
    },
  })
}
