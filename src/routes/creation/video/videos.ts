import { jumpTo } from '@/common/navigation'

export interface PromotionVideo {
  id: number | string
  title: string
  v_url: string
  v_img: string
  /** Duration in seconds. */
  v_d: number | string
  v_w: Amount | null
  v_h: Amount | null
  p_time: string
}

/** The picture's aspect ratio. 16:9 if the backend doesn't know the size. */
export const shapeOf = ({ v_w, v_h }: PromotionVideo) => (Number(v_w) > 0 && Number(v_h) > 0 ? `${v_w} / ${v_h}` : '16 / 9')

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
