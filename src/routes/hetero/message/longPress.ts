import { onScopeDispose } from 'vue'

/** Detects a long press: calls `held` once and suppresses the tap that follows. */
export function useLongPress() {
  let timer = 0
  let [x, y] = [0, 0]
  let acted = false
  const cancel = () => clearTimeout(timer)
  onScopeDispose(cancel)

  return (tapped: () => void, held: () => void) => ({
    pointerdown(event: PointerEvent) {
      [x, y, acted] = [event.clientX, event.clientY, false]
      cancel()
      timer = window.setTimeout(() => {
        acted = true
        held()
      }, 500)
    },
    pointermove(event: PointerEvent) {
      if (Math.hypot(event.clientX - x, event.clientY - y) > 10) cancel()
    },
    pointerup: cancel,
    pointercancel: cancel,
    contextmenu: (event: Event) => event.preventDefault(),
    click() {
      if (!acted) tapped()
      acted = false
    },
  })
}
