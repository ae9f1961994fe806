import { joined } from '@/api'
import { storage } from '@/phone/storage'

/** Provinces hold cities, these hold areas. */
export interface Region {
  code: string
  name: string
  children?: Region[]
}

export interface RegionItem {
  label: string
  value: string
}

/** What a region picker answers, as deep as it was asked. */
export interface RegionChoice {
  province: RegionItem
  city?: RegionItem
  area?: RegionItem
}

/** The tree that the phone keeps, in two halves. */
export function storedRegions(): Region[] | undefined {
  const half = storage.get<Region[]>('cityJson')
  return half ? [...half, ...storage.get<Region[]>('cityJsonTwo') ?? []] : undefined
}

/** Fetches the tree and keeps it. Only a sound one arrives. */
export function fetchRegions() {
  const call = joined('get', 'getAd_Json', {}, { warning: false, parse: read })
  const regions = call.then(body => {
    const tree = body as unknown as Region[]
    storage.set('cityJson', tree.slice(0, 15))
    storage.set('cityJsonTwo', tree.slice(15))
    return tree
  })
  return Object.assign(regions, { ended: call.ended })
}

function read(text: string): Promise<Region[]> {
  const reader = new Worker(new URL('./regionReader.ts', import.meta.url), { type: 'module' })
  return new Promise<Region[]>((resolve, reject) => {
    reader.onmessage = ({ data }: MessageEvent<Region[] | null>) => (data ? resolve(data) : reject(new Error('No region tree')))
    reader.onerror = reject
    reader.postMessage(text)
  }).finally(() => reader.terminate())
}
