import { ref, watch } from 'vue'
import { get, type EndpointKey } from '@/api'
import { useLoaded } from '@/common/loaded'
import { lookInto } from '@/common/writeLock'
import { onPageLoad } from '@/stack/page'
import { useSubmission } from './submission'

/** The state of an application: -1 if there is none, for which some backends send no state and others -1. */
export const reviewState = (state: unknown) => (state === undefined || state === null || state === '' ? -1 : Number(state))

/**
 * An application to the platform and its review state: 0 pending, 1 approved, 2 rejected. A user has one at a time, loaded from `endpoint`,
 * and the form is submitted only once.
 *
 *     const { found, again, form, readBack } = useApplication<StaffApplication>('getSanLf_applyBusiness', 'check_status', fillIn)
 *     form.send(() => post('postSanLf_applyBusiness', { ...fields }), readBack)
 *
 * `<ReviewResult>` renders the outcome. `fillIn` gets the last application, to prefill the form if a rejected user tries `again`.
 */
export function useApplication<Application extends object>(
  endpoint: EndpointKey, state: keyof Application, fillIn?: (last: Application) => void,
) {
  const again = ref(false)
  const found = useLoaded(
    options => get<Application | null>(endpoint, {}, options),
    application => ({ application: reviewState(application?.[state]) === -1 ? undefined : application ?? undefined }),
  )
  onPageLoad(found.load)
  watch(() => found.value?.application, application => {
    again.value = false
    if (application) fillIn?.(application)
  })

  const form = useSubmission({
    leave: null,
    lookUp: () => lookInto({
      endpoint, method: 'get', answer: (application: Application | null) => [0, 1].includes(reviewState(application?.[state])),
    }),
    found: readBack,
  })

  /** Reads the accepted application. The form goes first: if the response is lost, it would look as if it had been refused. */
  function readBack() {
    found.value = undefined
    void found.load()
  }
  return { found, again, form, readBack }
}
