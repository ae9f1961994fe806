import { onScopeDispose, readonly, ref, type Ref } from 'vue'

export interface Countdown {
  readonly left: Readonly<Ref<number>>
  start: (count: number) => void
  stop: () => void
}

/**
 * Counts down to 0, one every `step` milliseconds. It goes by the clock: timers stand still while the client is
 * in the background.
 */
export function useCountdown({ step = 1000, onEnd }: { step?: number; onEnd?: () => void } = {}): Countdown {
  const left = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)

  function start(count: number) {
    stop()
    left.value = Math.max(0, Math.floor(count) || 0)
    if (!left.value) return
    const end = Date.now() + left.value * step
    timer = setInterval(() => {
      left.value = Math.max(0, Math.round((end - Date.now()) / step))
      if (left.value) return
      stop()
      onEnd?.()
    }, step)
  }

  onScopeDispose(stop)
  return { left: readonly(left), start, stop }
}
