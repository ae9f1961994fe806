/*
 * Draws a housing estate from a name, and a banner for the estate service that reuses the same
 * towers at a smaller scale. The name becomes a seed that sets the wall colour, the floor counts
 * and the lit windows; the banner passes a fixed seed.
 */
import { bold, darker, disc, group, lighter, numberOf, oval, path, Pen, pick, rect, text } from './paint'

const walls = ['#f2b98c', '#e9c9a4', '#b9cbe0', '#e8b7a6', '#c9d6c0'] as const

/** Tower blocks among trees, on a ground strip from y 680 to 800. */
function towers(pen: Pen, seed: number): string {
  const wall = pick(walls, seed)
  const tower = (x: number, floors: number, colour: string) => {
    // Each floor takes 50 units, so 7 floors put the top at 310. The tallest block has 10 floors
    // and starts at 160.
    const top = 660 - floors * 50
    // Three windows a floor, left to right and then down. One in five gets the warm colour: with
    // seed 3 that is windows 1, 6, 11 and so on, counted from 0.
    const windows = Array.from({ length: floors * 3 }, (_, at) =>
      rect(x + 22 + at % 3 * 52, top + 26 + Math.floor(at / 3) * 50, 32, 28, 4, (seed + at * 7) % 5 ? '#dff1fb' : '#ffe9a8'))
    return rect(x, top, 180, 680 - top, 8, pen.across(lighter(colour, 0.35), colour, darker(colour, 0.08))) +
      rect(x - 8, top - 12, 196, 16, 5, darker(colour, 0.3)) + windows.join('')
  }
  const tree = (x: number, size: number) => rect(x - 5, 650, 10, 50, 4, '#9a7350') + disc(x, 640 - size / 3, size, pen.ball('#6dbb78'))
  // The lawn follows the towers so that its curved edge covers their feet, and the trees come last
  // to stand in front.
  return [
    tower(70, 7 + seed % 3, lighter(wall, 0.25)), tower(550, 6 + seed % 4, lighter(wall, 0.2)), tower(310, 9 + seed % 2, wall),
    path('M0 680q200-40 400-10t400-10v140H0z', pen.down('#a8d98f', '#83c27a')), path('M360 680h80l70 120H290z', '#f4ead6'),
    tree(60, 46), tree(275, 36), tree(525, 40), tree(752, 50),
  ].join('')
}

/** A housing estate. */
export function drawEstate(name: string): string {
  const pen = new Pen()
  return pen.picture(800, 800, [
    rect(0, 0, 800, 800, 0, pen.down('#a9daf7', '#eaf6fb')),
    disc(640, 150, 60, '#fff6d8'), oval(200, 150, 90, 24, '#ffffff', 'opacity=".8"'), oval(260, 130, 60, 24, '#ffffff', 'opacity=".8"'),
    towers(pen, numberOf(name)),
  ].join(''))
}

export const estate = {
  wy_banner() {
    const pen = new Pen()
    return pen.picture(750, 300, [
      rect(0, 0, 750, 300, 0, pen.slant('#2fae8b', '#7fd3b4')), disc(560, 120, 220, pen.glow('#ffffff90', '#ffffff00')),
      group('translate(400 -32) scale(.42)', towers(pen, 3)), text('社区物业', 44, 132, 52, '#ffffff', bold), text('缴费、报修、找管家，一处办好', 44, 184, 25, '#ffffff'),
    ].join(''))
  },
}
