/*
 * Draws the page headers at four sizes, each made by drawn, which gives every call its own Pen.
 * Cards and phone are built around the origin at full size, then moved, turned and shrunk by a
 * group. Only the video tutorial header carries text.
 */
import { bold, disc, group, path, Pen, rect, stroke, text } from './paint'
import { coin } from './states'

const drawn = (width: number, height: number, draw: (pen: Pen) => string) => () => {
  const pen = new Pen()
  return pen.picture(width, height, draw(pen))
}

/**
 * Measures 300 by 188 around the origin, so a rotation turns it about its middle. At the .62 used
 * by the header it is 186 wide. The header draws the dark card first and the golden one over it.
 */
const bankCard = (pen: Pen, colours: [string, string]) => rect(-150, -94, 300, 188, 22, pen.slant(...colours)) + rect(-118, -46, 50, 38, 8, pen.slant('#fff0b0', '#e9b04c')) +
  stroke('M-118 30h92M-6 30h52M66 30h52', '#ffffff', 10, 'opacity=".75"') + disc(92, -56, 22, '#ffffff', 'opacity=".4"') + disc(118, -56, 22, '#ffffff', 'opacity=".28"')

/**
 * Centred near the origin to fit the white disc of radius 46 that likedPhone puts behind it.
 */
const heart = 'M0 34C-52-2-34-40-12-34q8 2 12 12 4-10 12-12C34-40 52-2 0 34z'
/**
 * The heart's disc is centred at x 66, just past the frame's edge at 62, so it overhangs the
 * phone; a caller has to leave room on the right.
 */
const likedPhone = (pen: Pen) => rect(-62, -118, 124, 236, 22, '#2b2438') + rect(-54, -108, 108, 216, 15, pen.slant('#ff9a8b', '#ff6f9f', '#a35bd6')) +
  path('M-14-30v60l48-30z', '#ffffff', 'opacity=".85"') + stroke('M-38 76h52M-38 92h34', '#ffffff', 7, 'opacity=".8"') +
  group('translate(66 -58) rotate(12) scale(.95)', disc(0, 0, 46, '#ffffff'), path(heart, '#f0486a'))

/** Headers of the credit card and short video pages. */
export const taskHeads: Record<string, () => string> = {
  card_banner: drawn(750, 560, pen => rect(0, 0, 750, 560, 0, pen.down('#ff6a3d', '#ff8f4f', '#f2693a')) + disc(640, 120, 240, pen.glow('#ffe6b080', '#ffe6b000')) +
    group('translate(640 92) rotate(14) scale(.62)', bankCard(pen, ['#3b3547', '#6a5f7c'])) + group('translate(590 118) rotate(-8) scale(.62)', bankCard(pen, ['#ffcf7a', '#f0953a'])) +
    coin(pen, 492, 60, 18, -12) + coin(pen, 716, 176, 16, 14)),
  card_banner_two: drawn(750, 200, pen => rect(0, 0, 750, 200, 0, pen.down('#fff1e4', '#ffffff')) + disc(670, 30, 130, pen.glow('#ffd9b8', '#ffd9b800')) +
    group('translate(664 62) rotate(10)', rect(-38, -44, 76, 92, 10, '#ffffff'), rect(-16, -54, 32, 18, 8, '#ff9a4f'), stroke('M-22-14h44M-22 6h44M-22 26h26', '#ffc9a3', 7))),
  douyin_bg: drawn(750, 460, pen => rect(0, 0, 750, 460, 0, pen.slant('#2a1f3d', '#4a2a5c', '#8c3462')) + disc(610, 260, 230, pen.glow('#ff6fa660', '#ff6fa600')) + disc(90, 90, 170, pen.glow('#5fd7e640', '#5fd7e600')) +
    group('translate(590 236) rotate(8)', likedPhone(pen)) +
    coin(pen, 468, 330, 22, -14) + coin(pen, 700, 150, 18, 16)),
  douyin_bg_video: drawn(702, 180, pen => rect(0, 0, 702, 180, 24, pen.slant('#4a2a5c', '#b83c6e', '#ff7a6b')) + disc(600, 90, 130, pen.glow('#ffffff50', '#ffffff00')) +
    text('链接视频教程', 40, 84, 40, '#ffffff', bold) + text('一分钟学会获取主页链接', 42, 130, 25, '#ffffff', 'opacity=".9"') +
    disc(596, 90, 52, '#ffffff', 'opacity=".92"') + path('M580 64v52l42-26z', '#b83c6e')),
}
