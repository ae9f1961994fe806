import type { Client } from '../client'

interface TraceEvent {
  name: string
  pid: number
  tid: number
  ts: number
  /** The processor's time, which is the same on a busy machine. */
  tdur?: number
}

/**
 * The tasks of the page's own thread meanwhile, in the milliseconds of a processor four times slower.
 * With a name, only those between the performance marks "name begins" and "name ends".
 */
export async function tasksDuring({ page }: Client, act: () => Promise<unknown>, name?: string): Promise<number[]> {
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline', 'blink.user_timing'] })
  let trace: Buffer
  try {
    await page.evaluate(() => performance.mark('here'))
    await act()
  } finally {
    trace = await browser.stopTracing()
  }
  const { traceEvents } = JSON.parse(trace.toString()) as { traceEvents: TraceEvent[] }
  const marks = (mark: string) => traceEvents.filter(event => event.name === mark)
  const [here, begins, ends] = [marks('here')[0]!, marks(`${name} begins`), marks(`${name} ends`)]
  if (name && (!begins.length || begins.length !== ends.length)) throw new Error(`${begins.length} ${name}s began, ${ends.length} ended`)
  return marks('RunTask')
    .filter(({ pid, tid }) => pid === here.pid && tid === here.tid)
    .filter(({ ts }) => !name || begins.some((begin, index) => ts > begin.ts && ts < ends[index]!.ts))
    // The one that the end of the recording cuts off has no duration.
    .flatMap(({ tdur }) => tdur === undefined ? [] : tdur / 1000 * 4)
}
