import { onScopeDispose } from 'vue'
import { createEmitter } from '@/emitter'
import type { PageLink } from './links'

/** What pages tell each other without knowing who listens. */
export interface GlobalEvents extends Record<string, unknown> {
  /** A link that costs points: the page on top asks the user first. */
  showPop: PageLink
  chooseCountry: { code: number; tw?: string; en?: string; locale?: string; zh?: string }
  /** Addresses picked in the courier's address book. */
  sendData: unknown
  putData: unknown
  addressData: unknown
  okCommunity: { plot_id: string | number; plot_name: string; plot_address: string }
  /** Value was transferred out of an account: 1 balance, 2 points, 3 commission. */
  changeSum: 1 | 2 | 3
  /** What lay in a checkout of the mall is ordered now. */
  ordered: void
  /** The number of an order that offers something else now: it was paid, cancelled, received, asked back or reviewed. */
  orderChanged: string
  /** The number of an order that its user has deleted. */
  orderDeleted: string
  /** The path of a picture that the user has cropped. */
  uAvatarCropper: string
}

export const globalEvents = createEmitter<GlobalEvents>()

/** Listens for as long as the calling component lives. */
export function onGlobalEvent<Name extends keyof GlobalEvents>(name: Name, listener: (event: GlobalEvents[Name]) => void) {
  onScopeDispose(globalEvents.on(name, listener))
}
