/*
 * Draws the courier home page's banner and its small service pictures as SVG. The small ones pass
 * a drawing function to a shared wrapper, which supplies the canvas and a ground shadow. Parcels
 * and coins come from another module and are placed at different scales, and the van appears only
 * in the banner.
 */
import { bold, disc, group, oval, path, Pen, rect, stroke, text } from './paint'
import { coin, parcel } from './states'

/**
 * Drawn around its own origin, from 140 left to 140 right, with a slightly wider shadow. The
 * wheels follow the dark strip so that they overlap it, and the parcel comes last to show on the
 * white box.
 */
const van = (pen: Pen, colour: string) => oval(0, 74, 150, 12, '#7a2a10', 'opacity=".2"') + rect(-140, -56, 176, 116, 12, pen.down('#ffffff', '#ffe3cf')) +
  path('M36-26h52q12 0 20 12l26 40q6 8 6 18v16H36z', pen.slant(colour, '#c93f10')) + path('M52-10h32q8 0 12 6l18 28H52z', '#d4f0ff') + rect(-140, 44, 280, 18, 6, '#3b2a24') +
  [-86, 86].map(x => disc(x, 62, 24, '#2e2420') + disc(x, 62, 11, '#f4e9e2')).join('') + group('translate(-52 -10) scale(.3)', parcel(pen))

/** An object on a transparent background. */
const thing = (draw: (pen: Pen) => string) => () => {
  const pen = new Pen()
  // The shadow goes first so that the object stands on top of it. Drawings should therefore rest
  // near y 206, as the wheels of the city picture do: centre 184 plus radius 24 gives 208.
  return pen.picture(240, 240, oval(120, 206, 86, 13, '#1c1930', 'opacity=".1"') + draw(pen))
}

/** Pictures of the courier service's home page. */
export const courier: Record<string, () => string> = {
  courier_banner() {
    const pen = new Pen()
    // Centred at x 590, the van covers 450 to 730, which leaves the left side free for the text
    // starting at x 44.
    return pen.picture(750, 460, rect(0, 0, 750, 460, 0, pen.slant('#ff7a3c', '#ff9a4f', '#ffc27a')) + disc(610, 250, 260, pen.glow('#fff3d680', '#fff3d600')) +
      path('M0 460V350C190 290 330 390 500 340S680 300 750 320v140z', '#ffffff', 'opacity=".16"') + stroke('M360 316h70M330 290h52M380 262h40', '#ffffff', 6, 'opacity=".7"') +
      group('translate(590 256)', van(pen, '#f2590d')) + coin(pen, 470, 160, 22, -14) + coin(pen, 690, 130, 18, 16) +
      text('上门取件', 44, 206, 56, '#ffffff', bold) + text('在线比价 · 两小时内上门', 46, 256, 27, '#ffffff', 'opacity=".94"'))
  },
  courier_parcel: thing(pen => group('translate(120 116) scale(.9)', parcel(pen)) + coin(pen, 46, 64, 18, -12)),
  courier_heavy: thing(pen => group('translate(92 138) scale(.72)', parcel(pen)) + group('translate(158 160) scale(.44)', parcel(pen)) + group('translate(104 62) scale(.42)', parcel(pen))),
  courier_city: thing(pen => stroke('M70 176h86l22-84h-30', '#f2590d', 12) + stroke('M178 92l18 82', '#3b2a24', 8) + rect(46, 92, 76, 62, 10, pen.slant('#ffb457', '#f2590d')) +
    path('M90 100l-18 26h14l-6 20 22-28H88z', '#ffffff') + [70, 192].map(x => disc(x, 184, 24, '#2e2420') + disc(x, 184, 11, '#f4e9e2')).join('')),
}
