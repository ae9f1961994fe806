import { onScopeDispose, shallowReactive } from 'vue'

/** Number of cells on the wheel, counted clockwise from the top left. */
export const places = 8

/** Moves a highlight around the cells, slowing down until it stops on the prize. If the prize has no cell, it stops after four rounds. */
export function useWheel() {
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  const wheel = shallowReactive({
    /** The highlighted cell; -1 before the first draw. */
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
