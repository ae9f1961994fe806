import type { Page } from 'playwright-core'

/** A layout shift: a visible element moved without a touch that would explain it. */
export interface Jump {
  what: string
  /** Distance in px; negative means up. */
  by: number
}

/** Starts recording layout shifts. They are judged by position, not timing, so the machine's speed doesn't matter. */
export async function watchJumps(page: Page): Promise<() => Promise<Jump[]>> {
  await page.addInitScript(watch)
  return () => page.evaluate(() => (window as unknown as Watched).jumps.splice(0))
}

interface Watched { jumps: Jump[] }

interface Shift extends PerformanceEntry {
  hadRecentInput: boolean
  sources: { node: Node | null; previousRect: DOMRectReadOnly; currentRect: DOMRectReadOnly }[]
}

function watch() {
  const jumps: Jump[] = ((window as unknown as Watched).jumps = [])
  new PerformanceObserver(list => {
    for (const { hadRecentInput, sources } of list.getEntries() as Shift[]) {
      if (hadRecentInput) continue
      for (const { node, previousRect: from, currentRect: to } of sources) {
        const what = node?.textContent?.trim().replace(/\s+/g, ' ').slice(0, 30) || (node as Element | null)?.className || node?.nodeName
        const by = Math.round(to.top - from.top)
        // Text may shift by a pixel or two when its font loads.
        if (Math.abs(by) > 3) jumps.push({ what: String(what), by })
      }
    }
  }).observe({ type: 'layout-shift', buffered: true })
}
