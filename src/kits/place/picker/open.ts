import { h } from 'vue'
import type { Place } from '@/phone/location'
import { addHook, type Page } from '@/stack/page'
import '../drawMap' // Loaded with the picker, so that it never opens without its map.
import type { LngLat } from '../position'
import PlacePicker from './PlacePicker.vue'

/** Covers a page with the place picker. Null when the user cancels or the page closes. */
export function openPicker(page: Page, from?: LngLat): Promise<Place | null> {
  return new Promise(resolve => {
    if (page.closed) return resolve(null)
    const unhook = addHook(page, 'unload', () => close(null))
    function close(place: Place | null) {
      unhook()
      page.layer.value = undefined
      resolve(place)
    }
    page.layer.value = h(PlacePicker, { from, onClose: close })
  })
}
