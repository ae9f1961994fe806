import { ref } from 'vue'

/**
 * For a tap that waits before it sends: for a balance, an upload, the user's answer. `busy` from the tap until its last step has ended, and
 * other taps do nothing meanwhile. Pass it to `FormBody`, or bind the fields' `inert` to it: what is sent is then what the user saw.
 *
 *     const { busy, during } = useBusy()
 *     <FormBody :busy @submit="during(submit)">
 */
export function useBusy() {
  const busy = ref(false)

  async function during<Result>(steps: () => Result): Promise<Awaited<Result> | undefined> {
    if (busy.value) return
    busy.value = true
    try {
      return await steps()
    } finally {
      busy.value = false
    }
  }
  return { busy, during }
}
