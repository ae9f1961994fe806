import { onScopeDispose, shallowReactive } from 'vue'

/**
 * The one-minute cooldown after an SMS code is requested. It reads the clock, because timers are paused while the user reads the message in
 * another app.
 */
export function useCodeRest(tick = 1000) {
  let timer: ReturnType<typeof setInterval> | undefined

  const rest = shallowReactive({
    left: 0,
    start() {
      rest.stop()
      const start = Date.now()
      rest.left = 60
      timer = setInterval(() => {
        rest.left = Math.max(0, 60 - Math.round((Date.now() - start) / tick))
        if (!rest.left) clearInterval(timer)
      }, tick)
    },
    stop() {
      clearInterval(timer)
      rest.left = 0
    },
  })

  onScopeDispose(rest.stop)
  return rest
}
