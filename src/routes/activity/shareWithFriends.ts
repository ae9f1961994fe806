import { handCopy } from '@/common/feedback'
import { withQuery } from '@/common/navigation'
import { userInfo } from '@/common/session'
import { weChat } from '@/phone/weChat'

/** How the operator has friends invited into an activity. */
export interface Sharing {
  /** 1 copies the landing page's address, 2 sends a card of the mini program, 3 copies that of this client in a browser. */
  share_type: number | string
  wx_mp_original_id?: string
  landing_url?: string
  h5_url?: string
}

/** `landing` is what the landing page has to know, `page` the page of this client that friends are to see. */
export function shareWithFriends(
  { share_type, wx_mp_original_id: id = '', landing_url = '', h5_url = '' }: Sharing,
  { landing, page, query, title, imageUrl }: { landing: string; page: string; query: object; title: string; imageUrl: string },
): void {
  const path = withQuery(page, { ...query, incode: userInfo()?.code ?? '' })
  const ways: Record<number, () => void> = {
    1: () => handCopy(landing_url + landing),
    2: () => void weChat.share({ scene: 'WXSceneSession', type: 5, title, imageUrl, miniProgram: { id, path, type: 0 } }),
    3: () => handCopy(`${h5_url}#${path}`),
  }
  ways[Number(share_type)]?.()
}
