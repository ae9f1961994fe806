import { pictures } from '@/common/images'

const { deals_banner, oil_banner, charging_banner, charging_now, charging_done } = pictures(
  '20260101', 'shared', ['deals_banner', 'oil_banner', 'charging_banner', 'charging_now', 'charging_done'],
)
const { worker_banner, worker_front, worker_back } = pictures('20230906', 'shared', ['worker_banner', 'worker_front', 'worker_back'])

/** The images of the task pages, under the names that operators know. */
export const taskImages = {
  ...pictures('20260101', 'shared', ['card_banner', 'card_banner_two', 'douyin_bg', 'douyin_bg_video']),
  /** The banners of local deals, filling stations and charging stations. */
  cd_jf_mt: deals_banner,
  cd_banner: oil_banner,
  cdkd_banner: charging_banner,
  /** The icons for ongoing and finished charging sessions. */
  cd_icon: charging_now,
  cd_icon2: charging_done,
  /** The worker application: its banner, and the two sides of the identity card. */
  img_one_bg: worker_banner,
  img_two_bg: worker_front,
  img_three_bg: worker_back,
}
