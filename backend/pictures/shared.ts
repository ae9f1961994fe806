/*
 * Gathers the pictures that are looked up by a plain name into one table of functions without
 * arguments, each returning SVG source when called. Some entries reuse a states drawing under a
 * second name, some are composed here through sized, some call drawBanner or drawIcon with fixed
 * settings, and the rest are spread in from the modules for single areas. Those spreads come last,
 * so a name that occurs twice takes the later module's picture and silently replaces the earlier
 * one. The table is filled when the module loads, so the imported tables must be complete by then;
 * the drawing itself waits for the call.
 */
import { affiliate } from './affiliate'
import { agency } from './agency'
import { drawBanner } from './banner'
import { cards } from './cards'
import { cinema } from './cinema'
import { courier } from './courier'
import { creator } from './creator'
import { estate } from './estate'
import { luckyDraw } from './luckyDraw'
import { goods } from './goods'
import { kwai } from './kwai'
import { disc, group, lighter, oval, path, Pen, rect, stroke } from './paint'
import { drawIcon } from './icon'
import { recharge } from './recharge'
import { coin, confetti, giftBox, gold, parcel, states } from './states'
import { stations } from './stations'
import { taskHeads } from './taskHeads'
import { tints } from './tints'
import { town } from './town'
import { worker } from './worker'
import { townMap } from './townMap'

/**
 * Fixes the size now and postpones the drawing, so loading the table costs no rendering. Helpers
 * such as hills, giftBox and coin must be given the Pen that arrives here: gradient ids count up
 * from g0 within one Pen, and a reference from another Pen would point at the wrong gradient or at
 * none.
 */
const sized = (width: number, height: number, draw: (pen: Pen) => string) => () => {
  // Made inside the returned function, so every call starts with an empty set of gradients and
  // numbers them from g0 again.
  const pen = new Pen()
  // The call to draw has to finish before picture lists the gradients. As an argument it does; a
  // body drawn later would refer to ids absent from the definitions.
  return pen.picture(width, height, draw(pen))
}

/** Low hills that fade out upwards, for the bottom of a white page. */
const hills = (pen: Pen, colour: string) => path('M0 150C150 60 260 130 400 110S640 30 750 90v230H0z', pen.down(lighter(colour, 0.86), lighter(colour, 0.7))) +
  path('M0 220c120-60 260 10 390-10s240-70 360-20v130H0z', pen.down(lighter(colour, 0.74), lighter(colour, 0.55))) + path('M0 280c200-50 330 20 750-30v70H0z', lighter(colour, 0.46))

/** A notice card: a coloured top with room for a picture, white below. */
const noticeCard = (width: number, height: number, colour: string, accent: string) => sized(width, height, pen =>
  rect(0, 0, width, height, 32, pen.down(lighter(colour, 0.62), '#fffaf6', '#ffffff')) + disc(width / 2, height * 0.3, height * 0.36, pen.glow('#ffffffd8', '#ffffff00')) +
  confetti(width / 2, height * 0.27, width * 0.43, height * 0.22) + disc(0, 0, 110, accent, 'opacity=".14"') + disc(width, 90, 70, colour, 'opacity=".1"'))

export const shared: Record<string, () => string> = {
  pay_ok: states.success!, pay_fail: states.failure!, receipt_icon: states.receipt!, recharge_icon: states.recharge!, evaluate_icon: states.review!, timeNull: states.resting!,
  sign_success: states.reward!, receive_success: states.received!, error_success: states.tooEarly!, cd_jf: states.exchange!,
  sign_success_bg: noticeCard(560, 720, '#ff7a4f', gold),
  sign_bg: sized(750, 480, pen => rect(0, 0, 750, 480, 0, pen.slant('#ff6a4d', '#ff8a55', '#ffb45f')) + disc(600, 220, 300, pen.glow('#fff0c080', '#fff0c000')) + path('M0 480v-70c200-60 420 40 750-30v100z', '#ffffff', 'opacity=".16"') + disc(60, 60, 110, '#ffffff', 'opacity=".08"') +
    group('translate(590 250) scale(1.05)', giftBox(pen, '#f0483f')) + coin(pen, 450, 330, 30, -14) + coin(pen, 700, 140, 27, 16) + coin(pen, 490, 130, 21, 20) + coin(pen, 706, 356, 33, -10)),
  login_bg1: sized(750, 320, pen => hills(pen, '#ff7a5c') + group('translate(520 94) scale(.25)', goods.bag(pen, tints[0]!)) + group('translate(60 130) scale(.2)', goods.plant(pen, tints[1]!)) + group('translate(400 140) scale(.19)', goods.giftCard(pen, tints[4]!)) + confetti(375, 150, 330, 110)),
  login_bg2: sized(750, 320, pen => hills(pen, '#ff7a5c')),
  login_bg3: sized(600, 760, pen => rect(0, 0, 600, 760, 36, pen.down('#ff7455', '#ff9a6b')) + disc(300, 250, 320, pen.glow('#fff3d6a0', '#fff3d600')) + confetti(300, 190, 260, 160) + path('M0 330c160 80 440 80 600 0v394q0 36-36 36H36q-36 0-36-36z', '#ffffff') + path('M0 330c160 80 440 80 600 0v18c-160 80-440 80-600 0z', gold, 'opacity=".6"')),
  vip_bg1: sized(690, 180, pen => rect(0, 0, 690, 180, 24, pen.slant('#3b3547', '#24202f', '#3d3340')) + disc(600, 20, 190, pen.glow('#f0c98a50', '#f0c98a00')) + stroke('M360 190C460 90 560 190 700 60M400 200C500 110 590 200 710 90', '#e9c48a', 2, 'opacity=".55"') + path('M560 62l28 22 26-38 26 38 28-22-12 66q-2 8-10 8h-64q-8 0-10-8z', pen.slant('#fff0cf', '#d9a95e'), 'opacity=".35"')),
  vip_lb_bg: sized(690, 140, pen => rect(0, 0, 690, 140, 24, pen.slant('#fff1d6', '#fbdcae', '#f2c285')) + disc(560, 70, 130, '#ffffff', 'opacity=".3"') + group('translate(596 72) scale(.46)', giftBox(pen, '#e8524a')) + coin(pen, 510, 96, 15, -10) + coin(pen, 664, 38, 13, 14)),
  ygjf_icon: sized(240, 240, pen => oval(120, 206, 92, 15, '#1c1930', 'opacity=".14"') + [0, 1, 2, 3, 4].map(at => oval(152, 198 - at * 18, 54, 17, '#cc8320') + oval(152, 193 - at * 18, 54, 17, pen.slant('#fff0b0', '#ffc94d', '#f2a02c'))).join('') + coin(pen, 78, 152, 46, -10) + coin(pen, 156, 66, 29, 14)),
  Bu_No_bg: sized(580, 620, pen => rect(0, 0, 580, 620, 32, pen.down('#ffe0c9', '#fff6ee', '#ffffff')) + disc(290, 120, 150, pen.glow('#ffffff', '#ffffff00')) + confetti(290, 118, 200, 90) +
    stroke('M252 112V82a38 38 0 0 1 76 0v30', '#e9a24a', 15) + rect(222, 104, 136, 104, 24, pen.slant('#ffd27a', '#ff9a4a', '#f2743a')) + disc(290, 148, 14, '#ffffff') + rect(284, 150, 12, 34, 6, '#ffffff')),
  point_bz_bg: noticeCard(560, 680, '#ffb347', '#ff7a4f'),
  // The notice overlays the amount on the ticket's left, the terms on its right, and the button's label.
  ep_bg: sized(680, 660, pen => rect(0, 0, 680, 660, 36, pen.down('#ff5c48', '#ff8352', '#ff9a5e')) + disc(340, 170, 330, pen.glow('#ffe6b070', '#ffe6b000')) + group('translate(610 250) scale(.42)', parcel(pen)) + disc(40, 260, 60, '#ffffff', 'opacity=".1"') +
    path('M56 300h568q16 0 16 16v48a22 22 0 0 0 0 44v48q0 16-16 16H56q-16 0-16-16v-48a22 22 0 0 0 0-44v-48q0-16 16-16z', '#fffaf0') + path('M56 300h224v172H56q-16 0-16-16v-48a22 22 0 0 0 0-44v-48q0-16 16-16z', pen.slant('#ff8f5c', '#f0463f')) + stroke('M280 316v142', '#ffffff', 4, 'stroke-dasharray="7 10"') +
    rect(110, 518, 460, 88, 44, '#d8402f', 'opacity=".35"') + rect(110, 510, 460, 88, 44, pen.down('#fff3c9', '#ffd070'))),
  // Wrapped in a function because the table holds functions: a direct call would store its result
  // instead and run while the module loads.
  card_tab_icon: () => drawIcon('shop', ''),
  card_tab_icon_two: sized(44, 16, pen => stroke('M5 4q17 13 34 0', pen.across('#ff9a5c', '#ff4f45'), 6)),
  // The three privilege banners share a height of 300 and differ in words, tone and kind, so a
  // page can swap one for another without its layout moving. A new one needs only another entry of
  // this form.
  tqk_banner: () => drawBanner({ title: '生活特权卡', subtitle: '影音、美食、出行，充值享折扣', tone: 'orange', kind: 'giftCard', height: 300 }),
  xbk_banner: () => drawBanner({ title: '咖啡特权', subtitle: '每一杯都有折扣', tone: 'green', kind: 'milkTea', height: 300 }),
  // The kind selects the goods shown beside the words, and the tone the colours; neither is
  // derived from the title, so rewording a banner leaves both as they are.
  kdj_banner: () => drawBanner({ title: '快餐特权', subtitle: '在线点餐，到店自取', tone: 'red', kind: 'hotpot', height: 300 }),
  tqk_kuang: sized(220, 140, () => rect(3, 3, 214, 134, 18, '#fff6ee', 'stroke="#f2590d" stroke-width="4"')),
  // Passes its colour explicitly, unlike the shop icon above, which hands over an empty string.
  tht_img: () => drawIcon('notice', 'orange'),
  qscg_img: states.success!,
  ...affiliate,
  ...agency,
  ...cards,
  ...cinema,
  ...courier,
  ...creator,
  ...estate,
  ...kwai,
  ...luckyDraw,
  ...recharge,
  ...stations,
  ...taskHeads,
  ...town,
  ...worker,
  ...townMap,
}
