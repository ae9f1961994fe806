import { hasInjectionContext, inject, onScopeDispose } from 'vue'
import { onNetworkChange } from '@/phone/network'
import { pageKey, type Page } from '@/stack/page'

/** `anew`: what has loaded is out of date, too. */
type Step = (anew: boolean) => void

/** The steps, and the pages that they belong to. */
const steps = new Map<Step, Page | undefined>()
let listening = false

/** Requests what has failed to load on all open pages, and on those that are out of date everything. */
export const retryMissing = (isOutOfDate: (page: Page) => boolean = () => false): void =>
  steps.forEach((page, step) => step(Boolean(page && isOutOfDate(page))))

/** Calls `step` each time the network is back or somebody has logged in, until the calling component unmounts. */
export function onReconnect(step: Step): void {
  if (!listening) onNetworkChange(connected => connected && retryMissing())
  listening = true
  steps.set(step, hasInjectionContext() ? inject(pageKey, undefined) : undefined)
  onScopeDispose(() => steps.delete(step), true)
}
