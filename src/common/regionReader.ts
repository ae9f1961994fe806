import type { Region } from './regions'

/** Runs beside the screen: the tree names forty thousand streets, which nothing here asks for. */
const upTo = (levels: number, regions: readonly Region[]): Region[] => regions.map(({ code, name, children }) =>
  (levels > 1 && children ? { code, name, children: upTo(levels - 1, children) } : { code, name }))

onmessage = ({ data }: MessageEvent<string>) => {
  const tree: unknown = JSON.parse(data)
  postMessage(Array.isArray(tree) ? upTo(3, tree as Region[]) : null)
}
