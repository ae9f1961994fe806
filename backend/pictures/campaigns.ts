/*
 * Maps picture names to functions that return SVG markup, so nothing is drawn until a caller looks
 * up a name and calls its entry. Entries with words or an icon wrap a shared drawer in an arrow to
 * fix its arguments, while plain backgrounds share one function.
 */
import { drawEmptySeat } from './avatar'
import { drawBanner } from './banner'
import { drawIcon } from './icon'
import { disc, path, Pen, rect } from './paint'

/** A plain background for a page's own title and figures. */
function drawGround(): string {
  const pen = new Pen()
  // Both discs are centred near corners and run past the canvas edges. The faint wave starts at
  // 0,330, passes 460,330, ends at 750,290 and drops 130 to meet the bottom edge at 420.
  return pen.picture(750, 420, rect(0, 0, 750, 420, 0, pen.slant('#ff8a3d', '#f2621a', '#dc4a0a')) +
    disc(690, 40, 250, pen.glow('#ffe2c470', '#ffe2c400')) + disc(60, 420, 260, pen.glow('#ffd0a040', '#ffd0a000')) +
    path('M0 420V330c160-70 300 40 460 0s200-90 290-40v130z', '#ffffff', 'opacity=".08"'))
}

/** Group buying and the invitation campaign. */
export const activity: Record<string, () => string> = {
  pt_tx: drawEmptySeat,
  pt_group: () => drawIcon('team', 'red'),
  la_banner: () => drawBanner({ title: '邀请赢现金', subtitle: '好友越多 奖励越高', tone: 'red', icon: 'envelope' }),
  la_banner_two: () => drawBanner({ title: '拉新排行榜', subtitle: '看看谁的朋友最多', tone: 'orange', icon: 'ranking' }),
  la_banner_side: () => drawIcon('vip', ''),
}

/** The group-buy zone. */
export const zone: Record<string, () => string> = {
  tg_banner: () => drawBanner({ title: '团购专区', subtitle: '购套餐得通行证 参团抽好礼', tone: 'orange', kind: 'giftCard' }),
  xpg_banner: () => drawBanner({ title: '好物由你来选', subtitle: '粉丝消费 你得商城积分', tone: 'orange', kind: 'bag' }),
  tg_banner_one: drawGround,
  tg_banner_two: drawGround,
  swyj_bg: drawGround,
}
