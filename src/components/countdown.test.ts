import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useCountdown } from './countdown'

it.each([[0.01, 1], [2.4, 1], [0, 0]])('starting at %s seconds calls onEnd %s times', (seconds, times) => {
  vi.useFakeTimers()
  const onEnd = vi.fn()
  const scope = effectScope()
  scope.run(() => useCountdown({ onEnd }).start(seconds))
  vi.advanceTimersByTime(5000)
  expect(onEnd).toHaveBeenCalledTimes(times)
  scope.stop()
  vi.useRealTimers()
})
