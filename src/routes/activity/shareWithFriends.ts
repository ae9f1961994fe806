import { handCopy } from '@/common/feedback'
import { withQuery } from '@/common/navigation'
import { userInfo } from '@/common/session'
import { weChat } from '@/phone/weChat'

/** The operator's settings for inviting friends to an activity. */
export interface Sharing {
  /** 1 copies the landing page URL, 2 sends a mini program card, 3 copies the URL of this client's web version. */
  share_type: number | string
  wx_mp_original_id?: string
  landing_url?: string
  h5_url?: string
}

/** `landing` is appended to the landing page URL; `page` is the client page that friends should open. */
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
