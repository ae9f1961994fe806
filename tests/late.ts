import { endpointCatalogue, type EndpointKey } from '../src/api/endpoints'
import type { Client } from './client'

/**
 * Holds an endpoint's next response. Requests for later pages pass, because a short list sends them automatically.
 * `arrive` releases the response and resolves once the client has handled it.
 */
export function holdBack({ backend, page }: Client, key: EndpointKey) {
  const { taken, release } = backend.on(key).hold(({ page = 1 }) => Number(page) === 1)
  return {
    asked: taken,
    async arrive() {
      const answer = page.waitForResponse(response => response.url().includes(endpointCatalogue[key]))
      // A round trip to the browser, which reports responses only after it has learnt of the listener.
      await page.evaluate(() => {})
      release()
      await (await answer).finished()
      await page.evaluate(() => new Promise(done => requestAnimationFrame(() => setTimeout(done))))
    },
  }
}
