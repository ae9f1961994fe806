import { onScopeDispose, shallowReactive } from 'vue'

/** So many places there are, clockwise from the top left. */
export const places = 8

/** A light that runs round the places, slower and slower, until it rests on a prize. A prize without a place ends it after four rounds. */
export function useWheel() {
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  const wheel = shallowReactive({
    /** Where the light is; -1 before the first draw. */
    index: -1,
    /** Steps taken so far; 0 at rest. */
    times: 0,
    spin(prize: number, stopped: () => void) {
      wheel.index = (wheel.index + 1) % places
      wheel.times++
      const rests = wheel.times > 3 * places && (wheel.index === prize || prize < 0 && wheel.times >= 4 * places)
      if (rests) {
        wheel.times = 0
        timer = setTimeout(stopped, 500)
      } else timer = setTimeout(() => wheel.spin(prize, stopped), 100 + 8 * wheel.times)
    },
  })
  return wheel
}
