/*
 * Draws the 750 by 300 headers and 120 by 120 round icons of these pages. Two headers share one
 * layout, with text at the left and a pump or charger at the right, and differ in wording, ground
 * colours and sign; the deals header goes to drawBanner instead. All are drawn on demand.
 */
import { drawBanner } from './banner'
import { bold, disc, group, oval, path, Pen, rect, stroke, text } from './paint'
import { coin } from './states'

/**
 * Both signs are centred on the origin, because post moves them by -3, 24 to sit below the screen.
 */
const drop = 'M0-34C16-12 24 0 24 12a24 24 0 0 1-48 0C-24 0-16-12 0-34z'
export const bolt = 'M8-40L-24 8H-4l-6 32L24-10H4z'

/** A fuel pump or a charger, with its symbol in the page's colour. */
export const post = (pen: Pen, colours: [string, string], sign: string) => oval(4, 152, 118, 14, '#1c1930', 'opacity=".18"') + rect(-78, 132, 150, 18, 6, '#ffffff') + rect(-64, -136, 122, 270, 18, pen.across('#ffffff', '#eef1f6')) +
  rect(-46, -116, 86, 66, 10, pen.slant(...colours)) + rect(-30, -98, 54, 8, 4, '#ffffff', 'opacity=".9"') + rect(-30, -80, 34, 8, 4, '#ffffff', 'opacity=".6"') +
  path(sign, colours[0], 'transform="translate(-3 24)"') + stroke('M58-70h16q12 0 12 14V62q0 22 18 22t18-22V-24l-22-24', '#ffffff', 9)

const banner = (title: string, subtitle: string, ground: [string, string, string], sign: string) => () => {
  const pen = new Pen()
  // The post reaches down to 150 in its own units, so at scale .82 and y 154 it ends at 277,
  // inside the 300. The first two ground colours also tint its screen, and the first one its sign.
  return pen.picture(750, 300, rect(0, 0, 750, 300, 0, pen.slant(...ground)) + disc(590, 150, 230, pen.glow('#ffffff80', '#ffffff00')) +
    path('M0 300v-50c190-50 330 36 500-8s180-36 250-16v74z', '#ffffff', 'opacity=".16"') + group('translate(580 154) scale(.82)', post(pen, [ground[0], ground[1]], sign)) +
    coin(pen, 466, 84, 19, -12) + coin(pen, 712, 96, 17, 14) + text(title, 44, 148, 50, '#ffffff', bold) + text(subtitle, 46, 198, 26, '#ffffff', 'opacity=".92"'))
}

const round = (colours: [string, string], draw: (pen: Pen) => string) => () => {
  const pen = new Pen()
  return pen.picture(120, 120, disc(60, 60, 58, pen.slant(...colours)) + draw(pen))
}

/** Headers and icons of the local deals, fuel and charging pages. */
export const stations: Record<string, () => string> = {
  deals_banner: () => drawBanner({ title: '本地生活', subtitle: '附近好店团购，省钱还有返佣', tone: 'gold', kind: 'hotpot', height: 300 }),
  oil_banner: banner('加油立减', '附近油站，每升更省', ['#e8562a', '#ff8a3c', '#ffb45f'], drop),
  charging_banner: banner('新能源充电', '空闲电桩，随到随充', ['#128a6e', '#2fb58e', '#7bd8b4'], bolt),
  charging_now: round(['#5fd0a5', '#128a6e'], () => path(bolt, '#ffffff', 'transform="translate(60 60) scale(.85)"')),
  charging_done: round(['#ffb45f', '#f2690d'], () => rect(36, 30, 48, 60, 7, '#ffffff') + stroke('M48 58l9 9 16-18', '#f2690d', 7)),
}
