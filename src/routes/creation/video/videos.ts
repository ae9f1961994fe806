import { jumpTo } from '@/common/navigation'

export interface PromotionVideo {
  id: number | string
  title: string
  v_url: string
  v_img: string
  /** Its length in seconds. */
  v_d: number | string
  v_w: number | string
  v_h: number | string
  p_time: string
}

let tapped: PromotionVideo | undefined

export function openVideo(video: PromotionVideo): void {
  tapped = video
  jumpTo('/creation/video/details')
}

/** The one that the page which opens now is about; a page opened in another way has none. */
export function takeVideo(): PromotionVideo | undefined {
  const video = tapped
  tapped = undefined
  return video
}
