import { shallowReactive } from 'vue'
import { get, type Call } from '@/api'
import { storage } from '@/phone/storage'

/** Provinces contain cities, and cities contain districts. */
export interface Region {
  code: string
  name: string
  children?: Region[]
}

export interface RegionItem {
  label: string
  value: string
}

/** A region picker's result, down to the requested depth. */
export interface RegionChoice {
  province: RegionItem
  city?: RegionItem
  area?: RegionItem
}

/** Municipalities and provinces contain a level without a name of its own. */
const unnamed = ['市辖区', '县', '省直辖县级行政区划', '自治区直辖县级行政区划']

/** The name under which people know the chosen city: 上海市, not 市辖区. */
export const cityName = ({ province, city }: RegionChoice) => (city && !unnamed.includes(city.label) ? city.label : province.label)

/** The tree is stored as two strings. */
const keys = ['cityJson', 'cityJsonTwo'] as const
const parse = (texts: readonly (string | null)[]) => texts.flatMap(text => JSON.parse(text ?? '[]') as Region[])

const storedRegions = (): Region[] => parse(keys.map(key => storage.get<string>(key)))

type RegionsCall = Promise<Region[]> & Pick<Call<unknown>, 'ended'>
let fetching: RegionsCall | undefined

/** Fetches and stores the tree. Resolves only with a valid one. */
function fetchRegions(): RegionsCall {
  if (fetching) return fetching
  const call = get('getAd_Json', {}, { warning: false, read })
  const regions = call.then(async body => {
    const texts = body as unknown as string[]
    for (const [index, key] of keys.entries()) {
      storage.set(key, texts[index])
      await new Promise(requestAnimationFrame)
    }
    return parse(texts)
  })
  void call.ended.then(() => void (fetching = undefined))
  return fetching = Object.assign(regions, { ended: call.ended })
}

/** The data source of a region picker. */
export interface RegionTree {
  readonly regions: readonly Region[]
  readonly failed: boolean
  load: () => void
  /** Called when a province or city is chosen, so that its children can be loaded. */
  open?: (province: string, city?: string) => void
}

export function useRegionTree(): RegionTree {
  const tree = shallowReactive({
    regions: storedRegions(),
    failed: false,
    load() {
      tree.failed = false
      const call = fetchRegions()
      void call.then(found => void (tree.regions = found))
      void call.ended.then(how => void (tree.failed = how !== 'reply'))
    },
  })
  return tree
}

async function read(response: Response): Promise<string[]> {
  const file = await response.blob()
  const reader = new Worker(new URL('./regionReader.ts', import.meta.url), { type: 'module' })
  return new Promise<string[]>((resolve, reject) => {
    reader.onmessage = ({ data }: MessageEvent<string[] | false>) => (data ? resolve(data) : reject(new Error('No region tree')))
    reader.onerror = reject
    reader.postMessage(file)
  }).finally(() => reader.terminate())
}
