import { jumpTo } from '@/common/navigation'

export interface PromotionVideo {
  id: number | string
  title: string
  v_url: string
  v_img: string
  /** Duration in seconds. */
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

/** Returns the tapped video, once, to the page that opens for it. Undefined if the page was opened in another way. */
export function takeVideo(): PromotionVideo | undefined {
  const video = tapped
  tapped = undefined
  return video
}
