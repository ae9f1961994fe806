import { endpointCatalogue, type EndpointKey } from '../src/api/endpoints'
import type { Client } from './client'

/**
 * Keeps the next answer of an endpoint back, unless it is a further page: a short list asks for that by itself.
 * `arrive` lets it go, and ends once the client has had it.
 */
export function holdBack({ backend, page }: Client, key: EndpointKey) {
  const { taken, release } = backend.on(key).hold(({ page = 1 }) => Number(page) === 1)
  return {
    asked: taken,
    async arrive() {
      const answer = page.waitForResponse(response => response.url().includes(endpointCatalogue[key]))
      // The browser reports answers only from the moment at which it has learnt that somebody listens.
      await page.evaluate(() => {})
      release()
      await (await answer).finished()
      await page.evaluate(() => new Promise(done => requestAnimationFrame(() => setTimeout(done))))
    },
  }
}
