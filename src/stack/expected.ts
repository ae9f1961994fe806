import { findPage } from './pages'
import { whenStill } from './stack'

const whenIdle = window.requestIdleCallback ?? ((step: () => void) => setTimeout(step))
const expected = new Set<string>()

/** Preloads the code of the page that most likely opens next, once the client is idle. */
export function expectPage(route: string): void {
  if (expected.has(route)) return
  expected.add(route)
  setTimeout(() => void whenStill().then(() => whenIdle(() => {
    findPage(route).catch(() => expected.delete(route))
  })), 1500)
}
