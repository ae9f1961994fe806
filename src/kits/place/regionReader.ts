import type { Region } from './regions'

/** Runs in a worker, because the tree includes forty thousand streets. They aren't needed and are dropped. */
const upTo = (levels: number, regions: readonly Region[]): Region[] => regions.map(({ code, name, children }) =>
  (levels > 1 && children ? { code, name, children: upTo(levels - 1, children) } : { code, name }))

onmessage = async ({ data }: MessageEvent<Blob>) => {
  const tree: unknown = await data.text().then(JSON.parse).catch(() => undefined)
  const regions = Array.isArray(tree) && upTo(3, tree as Region[])
  // Sent as strings, which are fast to transfer and store.
  postMessage(regions && [JSON.stringify(regions.slice(0, 15)), JSON.stringify(regions.slice(15))])
}
