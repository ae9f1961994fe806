/*
 * Draws the pictures of the map on which red envelopes are found: marker, buttons, page
 * backgrounds and inline icons. Every entry goes through sized, directly or by way of button or
 * figure, and is drawn only when called. One envelope drawing, centred on the origin, serves the
 * marker, the large button and the small icons at different scales: at .32 its 152 by 196 body
 * becomes about 49 by 63 and fits the marker's disc of radius 41.
 */
import { glyphOf } from './glyphs'
import { bold, centred, darker, disc, group, lighter, oval, path, Pen, rect, stroke, text } from './paint'
import { coin, confetti, gold } from './states'

/**
 * Shared by the send button, the publish button, the envelope icon and the sharing label. The
 * envelope itself and the large backgrounds have their own reds, so changing this one leaves them
 * as they are.
 */
const red = '#f0463a'

/** A closed red envelope, 160 × 200, centred on the origin. */
const envelope = (pen: Pen) => rect(-76, -96, 152, 196, 18, pen.down('#ff7a5f', '#e6332f')) + path('M-76-78q0-18 18-18H58q18 0 18 18v48q-76 52-152 0z', pen.down('#ff8f6e', '#f2594e')) +
  disc(0, -4, 32, pen.slant('#fff0b0', '#ffc94d', '#f2a02c')) + disc(0, -4, 24, 'none', 'stroke="#e0912a" stroke-width="2.500"') + text('福', 0, 8, 30, '#c9571f', `${bold} ${centred}`)

/**
 * Has to stay above the table: button and figure call it while the table is being built, and a
 * const can't be used before its line has run. The width and height set the coordinates that draw
 * works in, so an entry's numbers have to change along with its size. In a button the glyph's
 * point 60, 60 lands on the disc's centre at 80, 76; with a name it is scaled by .85 and lands at
 * 80, 64, which makes room for the ribbon. An empty name adds an empty string, so no ribbon
 * appears.
 */
const sized = (width: number, height: number, draw: (pen: Pen) => string) => () => {
  const pen = new Pen()
  // The drawing has to stay within width and height. The page header, for example, is 260 high and
  // calls bow with 230: the red ends at y 160 at the sides, and its curve, pulled towards 290, is
  // lowest at 225 in the middle. An unknown glyph leaves a button or figure with a bare disc,
  // whereas fx_1 needs the share glyph to exist.
  return pen.picture(width, height, draw(pen))
}

/** A round button with a white icon and, optionally, its name on a ribbon below. */
const button = (glyph: string, colour: string, name = '') => sized(160, 160, pen => oval(80, 148, 50, 7, '#1c1930', 'opacity=".12"') + disc(80, 76, 68, '#ffffff') + disc(80, 76, 60, pen.slant(lighter(colour, 0.35), colour)) +
  group(name ? 'translate(29 13) scale(.85)' : 'translate(20 16)', glyphOf(glyph)?.[1](colour) ?? '') +
  (name && rect(14, 104, 132, 46, 23, pen.down(lighter(colour, 0.1), darker(colour, 0.12)), 'stroke="#fff" stroke-width="4"') + text(name, 80, 136, 27, '#ffffff', `${bold} ${centred}`)))

/** A single-colour icon for use in a line of text. */
const figure = (glyph: string, colour: string) => sized(120, 120, pen => disc(60, 60, 56, pen.slant(lighter(colour, 0.25), colour)) + group('translate(9 9) scale(.85)', glyphOf(glyph)?.[1](colour) ?? ''))

/** A page header: a red background with a curved lower edge. */
const bow = (pen: Pen, height: number) => path(`M0 0h750v${height - 70}Q375 ${height + 60} 0 ${height - 70}z`, pen.down('#f55545', '#e63f35')) + disc(375, 40, 300, pen.glow('#ffb08a70', '#ffb08a00'))

/** Pictures of the red envelope map. */
export const townMap: Record<string, () => string> = {
  map_marker: sized(114, 114, pen => oval(57, 108, 24, 5, '#1c1930', 'opacity=".25"') + path('M57 108L40 84h34z', '#ffffff') + disc(57, 48, 46, '#ffffff') + disc(57, 48, 41, pen.slant('#ffe0a8', '#ffc06a')) + group('translate(57 48) scale(.32)', envelope(pen))),
  chb_bg: sized(750, 844, pen => disc(375, 400, 370, pen.glow('#ffd98aa0', '#ffd98a00')) + confetti(375, 380, 350, 380) + rect(95, 60, 560, 730, 44, pen.down('#ff6a50', '#dd2f2c')) +
    path('M95 104q0-44 44-44h472q44 0 44 44v400q-280 150-560 0z', pen.down('#ff7d5f', '#ee4a3e')) + path('M95 504q280 150 560 0v16q-280 150-560 0z', gold, 'opacity=".55"') +
    disc(375, 590, 88, '#c9302a', 'opacity=".35"') + disc(375, 582, 84, pen.slant('#fff0b0', '#ffc94d', '#f2a02c')) + disc(375, 582, 70, 'none', 'stroke="#e0912a" stroke-width="4"') + text('拆', 375, 608, 72, '#c9571f', `${bold} ${centred}`)),
  k_bj: sized(620, 640, pen => rect(0, 0, 620, 640, 36, pen.down('#ffd9c2', '#fff4ec', '#ffffff')) + disc(540, 40, 130, '#ffffff', 'opacity=".5"') + disc(60, 110, 70, '#ffb48f', 'opacity=".25"')),
  phb: button('ranking', '#e9a23b', '排行榜'),
  tx: sized(160, 160, pen => disc(80, 80, 70, 'none', `stroke="${pen.slant('#fff0b0', '#ffc94d', '#e08f2a')}" stroke-width="12"`) + path('M52 18l14 10 14-18 14 18 14-10-6 26H58z', pen.slant('#fff0b0', '#f5b53d')) + disc(80, 10, 5, '#ff7a5f')),
  hb: sized(120, 120, pen => group('translate(60 58) scale(.54)', envelope(pen))),
  hbjl: button('orders', '#f08a3c', '红包记录'), sx: button('location', '#3d8bf0', '刷新位置'), qz: button('message', '#2fab7f', '圈子'), grzx: button('mine', '#7a6cf0', '个人中心'),
  fhb: sized(276, 276, pen => oval(138, 262, 80, 10, '#1c1930', 'opacity=".15"') + disc(138, 130, 126, '#ffffff') + disc(138, 130, 114, pen.slant('#ff8a5c', red)) + group('translate(138 108) scale(.74)', envelope(pen)) +
    rect(48, 192, 180, 62, 31, pen.down('#fff3c9', '#ffd070'), 'stroke="#fff" stroke-width="5"') + text('发红包', 138, 235, 38, '#c0392b', `${bold} ${centred}`)),
  gb: sized(96, 96, () => disc(48, 48, 42, 'none', 'stroke="#fff" stroke-width="5"') + stroke('M34 34l28 28M62 34L34 62', '#ffffff', 6)),
  db: sized(750, 260, pen => bow(pen, 230)),
  gz: figure('favourites', '#f2688f'), dh_2: figure('call', '#3d8bf0'), dh: figure('location', '#2fab7f'), dh_1: figure('call', '#f08a3c'),
  wxhy: figure('message', '#2dbe60'), pyq: figure('moments', '#2dbe60'),
  dwhb: figure('envelope', red), sj: figure('phoneTopUp', '#3d8bf0'), empty: figure('search', '#a79e97'),
  hb3: sized(180, 60, pen => rect(2, 4, 176, 52, 26, pen.across('#ff8a5c', red)) + coin(pen, 30, 30, 17) + text('分享赚', 108, 40, 28, '#ffffff', `${bold} ${centred}`)),
  fb: button('new', red, '发布'), fdt: button('message', '#2fab7f'), gz_1: button('favourites', '#f2688f', '关注'),
  hb_1: sized(160, 160, pen => rect(0, 0, 160, 160, 30, '#fff1ea') + group('translate(80 78) scale(.62)', envelope(pen))),
  fx_1: sized(160, 160, pen => rect(0, 0, 160, 160, 30, '#eafaf1') + disc(80, 80, 52, pen.slant('#6fd6a4', '#2fab7f')) + group('translate(32 32) scale(.8)', glyphOf('share')![1]('#2fab7f'))),
  tj: sized(200, 200, () => rect(3, 3, 194, 194, 18, '#faf9f8', 'stroke="#d9d3ce" stroke-width="4" stroke-dasharray="12 9"') + stroke('M100 68v64M68 100h64', '#a79e97', 8)),
  sq_bj: sized(750, 420, pen => rect(0, 0, 750, 420, 0, pen.down('#ffb457', '#ff7a4f', '#f6f5f3')) + disc(375, 150, 230, pen.glow('#fff3d6b0', '#fff3d600')) + path('M0 330l70-60 60 40 90-90 80 70 70-50 90 80 80-70 90 60 120-80v190H0z', '#ffffff', 'opacity=".22"') +
    path('M350 200v-120h10v14l60 16-60 26v64z', pen.across('#c9571f', '#f0463a')) + oval(356, 204, 40, 8, '#b8501f', 'opacity=".3"')),
  wgg: sized(400, 220, pen => rect(60, 30, 280, 130, 14, pen.down('#fff6ea', '#ffe6cc'), 'stroke="#e6b98a" stroke-width="5"') + stroke('M110 160v44M290 160v44', '#c9915f', 10) + stroke('M100 72h200M100 98h200M100 124h120', '#e8cdb0', 7)),
}
