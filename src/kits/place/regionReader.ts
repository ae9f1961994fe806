import type { Region } from './regions'

/** Runs beside the screen: the tree names forty thousand streets, which nothing here asks for. */
const upTo = (levels: number, regions: readonly Region[]): Region[] => regions.map(({ code, name, children }) =>
  (levels > 1 && children ? { code, name, children: upTo(levels - 1, children) } : { code, name }))

onmessage = async ({ data }: MessageEvent<Blob>) => {
  const tree: unknown = await data.text().then(JSON.parse).catch(() => undefined)
  const regions = Array.isArray(tree) && upTo(3, tree as Region[])
  // As texts, which are quick to hand over and to store.
  postMessage(regions && [JSON.stringify(regions.slice(0, 15)), JSON.stringify(regions.slice(15))])
}
