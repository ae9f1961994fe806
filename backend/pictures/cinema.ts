/*
 * Draws the headers of the cinema pages: a shared hall background, with a clapperboard, popcorn
 * and two lines of text on the banners. The hall takes its size as arguments, so one drawing
 * serves several heights.
 */
import { bold, disc, group, oval, path, Pen, rect, stroke, text } from './paint'

/** A dark cinema hall: projector beams and the screen's glow. */
const hall = (pen: Pen, width: number, height: number) => rect(0, 0, width, height, 0, pen.slant('#2a1a4a', '#5a2a6e', '#b23a5c')) +
  path(`M${width} 0L${width * 0.36} ${height}H${width * 0.72}z`, '#ffe6b0', 'opacity=".14"') + path(`M${width} 0L${width * 0.62} ${height}H${width}z`, '#ffe6b0', 'opacity=".12"') +
  disc(width * 0.84, height * 0.3, height * 0.75, pen.glow('#ffcf8a80', '#ffcf8a00')) + disc(40, height, 130, '#ffffff', 'opacity=".05"')

/**
 * The kernels are painted before the tub, which hides their lower halves. Each stripe narrows with
 * the tub: at x 48 it runs from 40–56 at the top to about 30–42 at the bottom.
 */
const popcorn = (pen: Pen) => [[-46, -52], [-20, -70], [8, -60], [34, -72], [50, -50], [-4, -44], [24, -42], [-30, -40]].map(([x = 0, y = 0]) => disc(x, y, 19, pen.ball('#ffe2a0'))).join('') +
  path('M-64-36H64L48 80q-1 8-9 8h-78q-8 0-9-8z', '#ffffff') + [-48, -16, 16, 48].map(x => path(`M${x - 8}-36h16L${x * 0.76 + 6} 88h-12z`, '#ee4a44')).join('')

/**
 * The upper bar turns about its left end, and its stripes sit in the same group so that they tilt
 * with it.
 */
const clapper = (pen: Pen) => rect(-70, -20, 140, 92, 10, pen.slant('#4a4458', '#262233')) + group('rotate(-10 -70 -24)', rect(-70, -48, 140, 24, 5, '#fff') +
  [-58, -22, 14, 50].map(x => path(`M${x}-48h18l-14 24h-18z`, '#262233')).join('')) + stroke('M-48 16h96M-48 40h58', '#ffffff', 5, 'opacity=".6"')

const banner = (height: number, title: string, subtitle: string) => () => {
  const pen = new Pen()
  // Objects are placed from the bottom edge and text from the middle, so both follow the height.
  // At 200 the popcorn sits at y 96 and the title's baseline at 104; at 300 they move to 196 and
  // 154.
  return pen.picture(750, height, hall(pen, 750, height) + oval(590, height - 22, 150, 14, '#120a24', 'opacity=".4"') +
    group(`translate(520 ${height - 108}) scale(.95)`, clapper(pen)) + group(`translate(640 ${height - 104}) scale(.9)`, popcorn(pen)) +
    text(title, 44, height / 2 + 4, 50, '#ffffff', bold) + text(subtitle, 46, height / 2 + 50, 25, '#ffffff', 'opacity=".88"'))
}

/** Headers of the cinema pages. */
export const cinema: Record<string, () => string> = {
  cd_banner: banner(300, '好片正在上映', '特惠选座 · 在线出票'),
  cd_banner_two: banner(200, '附近影院', '距离最近的先看'),
  cd_bg() {
    const pen = new Pen()
    // The veil goes over the hall and runs from fully transparent at the top to mostly opaque at
    // the bottom.
    return pen.picture(750, 420, hall(pen, 750, 420) + rect(0, 0, 750, 420, 0, pen.down('#1a103000', '#1a1030b0')))
  },
}
