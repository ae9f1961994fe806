import { onScopeDispose } from 'vue'
import { createEmitter } from '@/emitter'
import { onPageShow } from '@/stack/page'
import type { PageLink } from './links'
import { jumpTo } from './navigation'
import type { UserAddress } from './userAddress'

/** Events that pages broadcast to each other. */
export interface GlobalEvents extends Record<string, unknown> {
  /** A link that costs points was tapped: the top page asks for confirmation. */
  showPop: PageLink
  chooseCountry: { code: number; tw?: string; en?: string; locale?: string; zh?: string }
  /**
   * An address was picked in the courier's address book, `/express/address/index?type=1&id=7`: the sender (`type` 1), the receiver (2), or
   * any other address (3). Emitted again after an edit. "" means that the address with that `id` was deleted.
   */
  sendData: UserAddress | ''
  putData: UserAddress | ''
  addressData: UserAddress
  /** The id of the address that the user has picked for orders of goods. */
  addressPicked: Id
  /** A residential community was picked. */
  okCommunity: { plot_id: string | number; plot_name: string; plot_address: string }
  /** A resident picked a home to bind. Despite its name, `plot_id` is the id of the home. */
  chooseHouse: { plot_id: string | number; plot_name: string; plot_address: string; plot_estate: string }
  chooseRepairsHouse: RepairsHouse
  /** The account for short-video tasks has changed. 1: switched to another one, 2: none is left. */
  tiktokOk: { type: 1 | 2 }
  /** A visit to a shop was logged. */
  getVisit: void
  /** The contributors of a member of the user's wealth line. Sent to the contributors page just after it opens. */
  sansanTeam: { avatar?: string; nickname: string; mobile: string; created_time: string }[]
  /** A shopkeeper has requested a withdrawal. */
  changeO2oAdmin: void
  /** The id of a lot in the warehouse or on the trading floor that has been mailed or bought. */
  lotGone: Amount
  /** Goods were put into the mall's cart. */
  cartFilled: void
  /** The goods in a mall checkout have been ordered. */
  ordered: void
  /**
   * The number of an order whose available actions have changed: it was paid, cancelled, received or reviewed, or a refund was requested.
   */
  orderChanged: string
  /** An order's page has loaded it: lists below may still show an earlier state. */
  orderRead: { number: string; order: object }
  /** The number of an order that its user has deleted. */
  orderDeleted: string
  /** The number of a task that is no longer in the task hall: the user or somebody else has taken it, or it was cancelled. */
  taskGone: string
  /** The user has added goods to their favourites or removed them, or has followed or unfollowed a store of the mall or a shop in town. */
  goodsKept: Kept
  storeKept: Kept
  shopKept: Kept
  /** The path of a picture that the user has cropped. */
  uAvatarCropper: string
  /** For a red envelope being drafted: its audience, and an earlier post whose text and pictures it reuses. */
  updateData: EnvelopeTargeting
  updateInfo: EarlierPost
  /** On the map pages: a user was followed or unfollowed; one of a post's counters went up or down by one. */
  mapFollowed: { uid: string | number; care_flag: 0 | 1 }
  mapCounted: { id: string | number; count: string; by: 1 | -1 }
}

interface Kept {
  /** As a text: the services send the same id as a text or a number. */
  id: string
  kept: boolean
}

/** A red envelope's audience. The field names are the backend's; `optinon` (sic) selects the entry of `info` that applies. */
export interface EnvelopeTargeting {
  /** -1: anybody, 1: men, 2: women. */
  sex: -1 | 1 | 2
  /** Display name of the place. */
  address: string
  range: {
    optinon: 'all' | 'city' | 'area' | 'distance'
    info: {
      all: -1
      city: Record<'province' | 'city', string>
      area: Record<'province' | 'city' | 'area', string>
      distance: { km: 1; lng: string | number; lat: string | number; address: string }
    }
  }
}

export interface EarlierPost {
  title: string
  /** Comma-separated picture URLs, or a video URL. */
  imgs: string
  /** 1 pictures, 2 a video. */
  type: string | number
}

/** The user's home that a repair request is for. */
export interface RepairsHouse {
  id: string | number
  owner_id: string | number
  plot_name: string
  plot_address: string
  building_num: string | number
  building_unit: string | number
  floor: string | number
  room_num: string | number
}

export const globalEvents = createEmitter<GlobalEvents>()

/** Listens until the calling component unmounts. */
export function onGlobalEvent<Name extends keyof GlobalEvents>(name: Name, listener: (event: GlobalEvents[Name]) => void) {
  onScopeDispose(globalEvents.on(name, listener))
}

/** Returns a function that opens a picker page and passes its first `name` event to `take`. */
export function useAnswer<Name extends keyof GlobalEvents>(name: Name, take: (answer: GlobalEvents[Name]) => void) {
  let stop = () => {}
  onScopeDispose(() => stop())
  onPageShow(() => stop()) // The picker is closed: a later event answers another question.

  return (address: string) => jumpTo(address, 1, () => {
    stop()
    stop = globalEvents.on(name, answer => {
      stop()
      take(answer)
    })
  })
}
