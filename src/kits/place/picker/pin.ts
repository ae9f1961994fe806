import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { get } from '@/api'
import { useLoaded } from '@/common/loaded'
import type { Place, Position } from '@/phone/location'
import { readRegeocode, type Regeocode, type RegeoResult } from '../position'

/** A place's name is its address without the region prefix or, if nothing is left, the smallest region. */
function nameOf({ formatted_address, addressComponent: { province, city, district, township } }: Regeocode): string {
  const regions = [province, city, district, township].filter(Boolean)
  const rest = regions.reduce((text, region) => (text.startsWith(region) ? text.slice(region.length) : text), formatted_address)
  return rest.trim() || (regions.at(-1) ?? '')
}

/** In ms: how long the pin must rest before its address is requested, and the timeout after which a retry is offered. */
const [pause, patience] = [200, 10_000]

/** Six decimals are about 10 cm. */
const rounded = (degrees: number) => Number(degrees.toFixed(6))

/** The pin of the place picker and the address under it. An address is only ever shown for the position that it was requested for. */
export function usePin() {
  /** Undefined while the map moves. */
  const position = shallowRef<Position>()
  const requested = shallowRef<Position>()
  const overdue = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  const address = useLoaded(options => {
    const { longitude, latitude } = requested.value!
    return get<RegeoResult>('getAd_RegionByLocation', { location: `${longitude},${latitude}` }, options)
  }, readRegeocode)

  function lookUp() {
    requested.value = position.value
    address.value = undefined
    overdue.value = false
    clearTimeout(timer)
    timer = setTimeout(() => (overdue.value = true), patience)
    void address.load()
  }
  onScopeDispose(() => clearTimeout(timer))

  const state = computed(() => {
    if (!position.value || position.value !== requested.value) return 'waiting'
    if (address.value) return address.value.formatted_address ? 'found' : 'nowhere'
    return address.failed || overdue.value ? 'failed' : 'waiting'
  })

  return {
    state,
    retry: lookUp,
    place: computed((): Place | undefined => (state.value === 'found'
      ? { ...position.value!, name: nameOf(address.value!), address: address.value!.formatted_address }
      : undefined)),
    lift() {
      clearTimeout(timer)
      position.value = undefined
    },
    drop({ latitude, longitude }: Position) {
      const [at, last] = [{ latitude: rounded(latitude), longitude: rounded(longitude) }, requested.value]
      const isKnown = address.value && last?.latitude === at.latitude && last.longitude === at.longitude
      position.value = isKnown ? last : at
      clearTimeout(timer)
      if (!isKnown) timer = setTimeout(lookUp, pause)
    },
  }
}
