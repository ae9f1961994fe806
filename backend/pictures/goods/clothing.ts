/*
 * Renders garments and accessories as SVG markup, mostly by laying folds, seams and trims over one
 * large silhouette. Shades are derived from the scheme with lighter and darker, so a new main
 * colour carries through to creases and shadows. Details repeat coordinates of the silhouette
 * beneath them, and nothing clips them to it. Reshaping an outline therefore means moving its
 * stitching and trims as well.
 */
import { bold, centred, darker, disc, group, lighter, oval, path, rect, shadow, stroke, text } from '../paint'
import type { Drawing } from './shelf'

/**
 * It depends on neither pen nor scheme, so it is built once when the module loads and reused as a
 * plain string.
 */
const hanger = stroke('M400 150c0-30 40-24 36-54-4-26-44-24-46 2M400 150l-118 62M400 150l118 62', '#b98b5d', 11)

/**
 * The neck patch begins with the same curve as the top of the shirt, and the side creases start at
 * (252, 370) and (548, 370), where sleeve meets body; keep these in step. In the badge, the t
 * command mirrors the previous control point, so one crest is followed by an equal trough and the
 * white area gets a wavy top.
 */
const tshirt: Drawing = (pen, { main, accent }) => shadow(pen, 400, 690, 230, 20) +
  path('M318 176c20 44 144 44 164 0l84 30c24 10 40 34 50 60l44 120-96 34-16-50v278q0 20-20 20H272q-20 0-20-20V370l-16 50-96-34 44-120c10-26 26-50 50-60z', pen.face(lighter(main, 0.1))) +
  path('M318 176c20 44 144 44 164 0l-22-8c-22 26-98 26-120 0z', darker(main, 0.28)) + stroke('M312 180c20 58 156 58 176 0', lighter(main, 0.35), 9) +
  stroke('M252 370l14-70M548 370l-14-70M300 640c20-60 8-120 20-170M500 640c-26-50-8-100-24-150M152 372l82 30M648 372l-82 30', darker(main, 0.35), 6, 'opacity=".28"') +
  disc(400, 390, 62, accent) + path('M338 400q31-26 62 0t62 0a62 62 0 0 1-124 0z', '#ffffff', 'opacity=".9"') + text('SUNDAY', 400, 500, 30, '#ffffff', `${centred} ${bold} letter-spacing="5"`)

/**
 * Every cloth shade here derives from main. Each cord tip starts 4 above the end of its cord (392
 * against 396, 380 against 384), so no gap shows. The dashed pocket seam retraces the top and
 * slanted sides of the pocket shape and has to move with it.
 */
const hoodie: Drawing = (pen, { main }) => shadow(pen, 400, 694, 240, 20) +
  path('M300 216l-62 26c-30 14-44 40-52 74l-58 262 82 26 44-156v210q0 24 24 24h244q24 0 24-24V448l44 156 82-26-58-262c-8-34-22-60-52-74l-62-26z', pen.face(main)) +
  path('M286 224c-20-130 248-130 228 0-10 60-70 84-114 96-44-12-104-36-114-96z', pen.down(lighter(main, 0.22), main)) + path('M322 220c-4-82 160-82 156 0-8 40-44 60-78 70-34-10-70-30-78-70z', darker(main, 0.42)) +
  stroke('M362 292v104M438 292v92', '#ffffff', 8) + rect(356, 392, 12, 20, 4, '#d8dce4') + rect(432, 380, 12, 20, 4, '#d8dce4') +
  path('M312 500h176l34 116H278z', darker(main, 0.1)) + stroke('M312 500h176M312 500l-34 116M488 500l34 116', lighter(main, 0.3), 5, 'stroke-dasharray="12 9"') + rect(254, 642, 292, 40, 14, darker(main, 0.18)) +
  stroke('M254 448l10-90M546 448l-10-90M146 566l72 22M654 566l-72 22', darker(main, 0.4), 7, 'opacity=".4"')

const sneakers: Drawing = (pen, { main, accent }) => {
  // Works in coordinates around its own origin, so the callers can scale, tilt and place it
  // freely. The array is in paint order: sole first, then the upper, then panels and laces on top.
  // Pen and accent come from the enclosing call, leaving the upper's colour as the only difference
  // between the two shoes.
  const shoe = (colour: string) => [
    path('M-252 84c-12 60 0 84 22 84h468c46 0 56-50 22-90z', pen.down('#ffffff', '#d3d9e3')), stroke('M-242 144h492', '#b4bccb', 4, 'stroke-dasharray="5 15"'),
    path('M-246 104c-20-90-24-150-2-214 34 22 84 26 116-10 70 50 126 112 212 142 84 22 168 22 174 82z', pen.face(colour)),
    path('M-246 104c-12-50-16-90-14-130 64 14 104 70 110 130z', darker(colour, 0.2)), path('M254 104c-6-52-82-62-156-76-26 18-34 48-30 76z', lighter(colour, 0.42)),
    path('M-132-120c70 50 126 112 212 142l-34 28c-92-22-166-84-214-146z', '#ffffff', 'opacity=".92"'), path('M-248-110c34 22 84 26 116-10l-36 24c-26 18-56 18-84 12z', darker(colour, 0.38)),
    path('M-120 84c70 6 122-30 150-72l26 10c-26 56-80 84-150 82z', accent), stroke('M-140-66l42-38M-100-34l44-36M-58-4l44-32M-14 22l46-26', darker(colour, 0.12), 10),
  ].join('')
  // The paler shoe is placed first at scale .84 and tilted, so it looks further away; the front
  // one follows at 1.04 and overlaps it.
  return shadow(pen, 400, 650, 330, 38) + group('translate(440 300) rotate(-14) scale(.84)', shoe(lighter(main, 0.3))) + group('translate(390 486) scale(1.04)', shoe(main))
}

/**
 * The belt spans 306 to 494, 4 beyond the waist of 310 to 490 on either side, so no cloth shows
 * past its ends. Dots are placed by hand inside the outline, since nothing would trim a stray one.
 * The exclamation marks only satisfy the type checker and test nothing at run time, so each entry
 * needs both numbers.
 */
const dress: Drawing = (pen, { main, accent }) => shadow(pen, 400, 700, 210, 18) + hanger +
  path('M296 206q20-14 34 0c10 60 130 60 140 0q14-14 34 0l20 100c-20 40-30 70-34 104 60 90 90 180 106 254-110 44-282 44-392 0 16-74 46-164 106-254-4-34-14-64-34-104z', pen.face(lighter(main, 0.12))) +
  stroke('M340 420c-26 80-50 170-60 248M384 420c-8 80-14 180-16 268M426 420c10 80 20 180 24 264M462 420c26 80 50 160 64 244', darker(main, 0.35), 6, 'opacity=".24"') +
  path('M306 394h188v28H306z', darker(accent, 0.06)) + path('M400 408c-60-40-70 30 0 0 70 30 60-40 0 0l-30 66M400 408l34 62', 'none', `stroke="${darker(accent, 0.14)}" stroke-width="12" stroke-linejoin="round"`) +
  [[350, 300], [440, 320], [390, 360], [330, 500], [420, 520], [480, 590], [290, 600], [380, 610], [540, 650], [430, 660]].map(([x, y]) => disc(x!, y!, 8, '#ffffff', 'opacity=".75"')).join('')

/**
 * The handle is a dark 30 wide stroke with a paler 20 wide one 4 higher on top, which leaves a
 * shaded edge. Its ends lie about 40 below the top of the body and are painted first, so the body
 * hides them; the two studs at x = 290 and 510 mark those same points.
 */
const bag: Drawing = (pen, { main }) => shadow(pen, 400, 656, 270) +
  stroke('M290 380C280 120 520 120 510 380', darker(main, 0.3), 30) + stroke('M290 376C280 114 520 114 510 376', lighter(main, 0.1), 20) +
  path('M226 340h348q24 0 28 26l32 246q4 42-38 42H204q-42 0-38-42l32-246q4-26 28-26z', pen.face(main)) +
  path('M204 340h392l8 60c-20 100-110 130-204 130S216 500 196 400z', pen.down(lighter(main, 0.28), darker(main, 0.05))) + stroke('M206 404c24 84 104 112 194 112s170-28 194-112', '#ffffff', 4, 'opacity=".6" stroke-dasharray="12 9"') +
  rect(362, 484, 76, 62, 14, pen.slant('#fff0cd', '#d9ad6c', '#a87a3d')) + rect(384, 504, 32, 20, 10, darker(main, 0.4)) + disc(290, 370, 13, pen.ball('#d9ad6c')) + disc(510, 370, 13, pen.ball('#d9ad6c')) +
  stroke('M188 620q212 14 424 0', '#ffffff', 4, 'opacity=".5" stroke-dasharray="12 9"')

/**
 * The brim is painted after the crown to cover its lower edge, and takes the accent while the
 * crown takes main. The seams set fill 'none' because SVG would otherwise fill the area that each
 * open curve encloses.
 */
const cap: Drawing = (pen, { main, accent }) => shadow(pen, 400, 630, 320) +
  path('M180 510c-20-340 420-360 440-20-130-50-310-50-440 20z', pen.face(main)) + path('M400 246c-60 40-96 130-100 214M400 246c66 40 110 130 116 208', 'none', `stroke="${darker(main, 0.3)}" stroke-width="5" opacity=".5"`) +
  disc(400, 246, 17, darker(main, 0.15)) + path('M176 512c120-90 340-90 446-24 60 40 90 90 84 120-70-60-260-110-460-56-50 14-76-10-70-40z', pen.down(lighter(accent, 0.12), darker(accent, 0.2))) +
  stroke('M214 530c120-60 320-56 440 28', '#ffffff', 4, 'opacity=".55" stroke-dasharray="12 9"') + text('V', 404, 420, 92, '#ffffff', `${centred} ${bold}`) + oval(300, 330, 30, 60, '#ffffff', 'opacity=".16" transform="rotate(24 300 330)"')

export const clothing = { tshirt, hoodie, sneakers, dress, bag, cap }
