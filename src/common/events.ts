import { onScopeDispose } from 'vue'
import { createEmitter } from '@/emitter'
import type { PageLink } from './links'
import { jumpTo } from './navigation'
import type { UserAddress } from './userAddress'

/** What pages tell each other without knowing who listens. */
export interface GlobalEvents extends Record<string, unknown> {
  /** A link that costs points: the page on top asks the user first. */
  showPop: PageLink
  chooseCountry: { code: number; tw?: string; en?: string; locale?: string; zh?: string }
  /**
   * Picked in the courier's address book, `/express/address/index?type=1&id=7`: the sender (`type` 1), the receiver (2), or an address
   * for anything else (3). They are told again after an edit. "" says that the address with that `id` is deleted.
   */
  sendData: UserAddress | ''
  putData: UserAddress | ''
  addressData: UserAddress
  /** The community that was picked for a page that needs one. */
  okCommunity: { plot_id: string | number; plot_name: string; plot_address: string }
  /** A home that its resident binds; despite its name `plot_id` is the home's own. */
  chooseHouse: { plot_id: string | number; plot_name: string; plot_address: string; plot_estate: string }
  chooseRepairsHouse: RepairsHouse
  /** The account that does short-video tasks: 1 is another one now, 2 none is left. */
  tiktokOk: { type: 1 | 2 }
  /** Value was transferred out of an account: 1 balance, 2 points, 3 commission. */
  changeSum: 1 | 2 | 3
  /** Something has come into, or gone out of, the contribution, the green passes or the vouchers of a reward scheme; a visit was logged. */
  changeContribute: void
  changeGreenPass: void
  getTransfer: void
  getVisit: void
  /** Who has contributed to a member of the user's wealth line: told to the page that has just opened for them. */
  sansanTeam: { avatar?: string; nickname: string; mobile: string; created_time: string }[]
  /** A shop's keeper has asked for some of its money. */
  changeO2oAdmin: void
  /** The id of a lot in the warehouse or on the trading floor that has been mailed or bought. */
  lotGone: Amount
  /** What lay in a checkout of the mall is ordered now. */
  ordered: void
  /** The number of an order that offers something else now: it was paid, cancelled, received, asked back or reviewed. */
  orderChanged: string
  /** The number of an order that its user has deleted. */
  orderDeleted: string
  /** The path of a picture that the user has cropped. */
  uAvatarCropper: string
  /** Who may open a red envelope that is being prepared, and an earlier post whose words and pictures it takes. */
  updateData: EnvelopeTargeting
  updateInfo: EarlierPost
  /** On the map's pages: somebody was followed or no longer, and a post has one more or one less of what it counts. */
  mapFollowed: { uid: string | number; care_flag: 0 | 1 }
  mapCounted: { id: string | number; count: string; by: 1 | -1 }
}

/** The fields and their odd name are the backend's: what was chosen last counts, by `optinon`. */
export interface EnvelopeTargeting {
  /** -1: anybody, 1: men, 2: women. */
  sex: -1 | 1 | 2
  /** What the place is called. */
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
  /** Pictures, joined by commas, or a video. */
  imgs: string
  /** 1 pictures, 2 a video. */
  type: string | number
}

/** One of the user's homes, where something has to be repaired. */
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

/** Listens for as long as the calling component lives. */
export function onGlobalEvent<Name extends keyof GlobalEvents>(name: Name, listener: (event: GlobalEvents[Name]) => void) {
  onScopeDispose(globalEvents.on(name, listener))
}

/** Lets the user choose something on another page: opens it, and takes the one answer that comes. */
export function useAnswer<Name extends keyof GlobalEvents>(name: Name, take: (answer: GlobalEvents[Name]) => void) {
  let stop = () => {}
  onScopeDispose(() => stop())

  return (address: string) => {
    stop()
    stop = globalEvents.on(name, answer => {
      stop()
      take(answer)
    })
    jumpTo(address)
  }
}
