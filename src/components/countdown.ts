import { onScopeDispose, readonly, ref, type Ref } from 'vue'

export interface Countdown {
  readonly left: Readonly<Ref<number>>
  start: (count: number) => void
  stop: () => void
}

/**
 * Counts down to 0, by one every `step` ms, and ends on time even if the count is fractional. It reads the clock, because timers are paused
 * while the app is in the background.
 */
export function useCountdown({ step = 1000, onEnd }: { step?: number; onEnd?: () => void } = {}): Countdown {
  const left = ref(0)
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)

  function start(count: number) {
    stop()
    const end = Date.now() + (Number(count) || 0) * step
    tick()
    function tick(ends?: boolean) {
      const rest = (end - Date.now()) / step
      left.value = Math.max(0, Math.ceil(rest - 0.02)) // Timers may fire slightly early.
      if (left.value) timer = setTimeout(tick, Math.max(1, (rest - left.value + 1) * step), true)
      else if (ends || rest > 0) onEnd?.()
    }
  }

  onScopeDispose(stop)
  return { left: readonly(left), start, stop }
}
