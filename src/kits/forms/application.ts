import { ref, watch } from 'vue'
import { get, type EndpointKey } from '@/api'
import { useLoaded } from '@/common/loaded'
import { lookInto } from '@/common/writeLock'
import { onPageLoad } from '@/stack/page'
import { useSubmission } from './submission'

/**
 * What somebody asks the platform for, and how far its review has got: 0 is under way, 1 approved, 2 refused. There is one at a
 * time, which `endpoint` tells, and its form goes once.
 *
 *     const { found, again, form } = useApplication<StaffApplication>('getSanLf_applyBusiness', 'check_status', fillIn)
 *     form.send(() => post('postSanLf_applyBusiness', { ...fields }), found.load)
 *
 * `<ReviewResult>` draws its outcome. `fillIn` gets what was last sent, for who was refused and tries `again`.
 */
export function useApplication<Application extends object>(
  endpoint: EndpointKey, state: keyof Application, fillIn?: (last: Application) => void,
) {
  const again = ref(false)
  const found = useLoaded(
    options => get<Application | null>(endpoint, {}, options),
    application => ({ application: application?.[state] === undefined ? undefined : application }),
  )
  onPageLoad(found.load)
  watch(() => found.value?.application, application => {
    again.value = false
    if (application) fillIn?.(application)
  })

  const form = useSubmission({
    leave: null,
    lookUp: () => lookInto({
      endpoint, method: 'get', answer: (application: Application | null) => Number(application?.[state] ?? 2) < 2,
    }, taken => taken && void found.load()),
  })
  return { found, again, form }
}
