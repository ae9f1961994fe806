/*
 * Builds the material for inviting friends: a head banner, three posters of one fixed size, the
 * steps as HTML and a share card. The reward of 10 yuan is written separately into the banner, the
 * steps and the share title, so change them together.
 */
import { bannerPicture, logoPicture, type Banner } from '../pictures'

/** Leaves room for the QR code at the bottom. */
const poster = (title: string, subtitle: string, tone: Banner['tone'], kind?: Banner['kind']) =>
  bannerPicture({ title, subtitle, tone, kind, width: 750, height: 1334 })

/** The material that users invite others with. */
export function seedInvitation() {
  return {
    head: bannerPicture({ title: '邀请好友 各得10元', subtitle: '好友首单完成，奖励立即到账', tone: 'orange', width: 750, height: 300 }),
    poster: [
      poster('好物一起省', '扫码注册，领新人礼包', 'orange'),
      poster('夏日清凉购', '和朋友一起，低至五折', 'blue', 'milkTea'),
      poster('把家变美', '精选家居，扫码就买', 'green', 'lamp'),
    ],
    step: `<ol><li>选择一张喜欢的海报，生成后保存或分享给好友；</li><li>好友扫码注册，或在注册时填写您的邀请码；</li>
      <li>好友完成首单后，双方各得<strong>10元</strong>余额奖励。</li></ol>`,
    share: { title: '送你10元新人礼金', content: '注册即领，购物、充值、订餐都能用', image: logoPicture('Veloria') },
  }
}
