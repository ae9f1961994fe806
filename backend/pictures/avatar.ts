import { darker, disc, lighter, oval, path, Pen, pick, rect, stroke } from './paint'
import { tints } from './tints'

const skins = ['#ffdcc2', '#f8cba8', '#eeb68f', '#ffe3cf'] as const
const hairs = ['#2f2a33', '#5a3a2c', '#8a5636', '#3d3350', '#a8704a'] as const

/** Haircuts, as `[path behind the head, path over the forehead]`. */
const cuts = [
  ['M92 150C70 40 230 40 208 150l14 74H78z', 'M93 150c-8-100 122-100 114 0-13-34-34-44-54-46-20 6-46 12-54 46z'],
  ['M100 130C90 56 210 56 200 130z', 'M96 146C80 66 150 50 176 66c30 0 36 44 28 80-6-26-14-34-26-38-30 8-66 0-82 38z'],
  ['M78 150C60 30 240 30 222 150c10 50-4 66-20 70H98c-16-4-30-20-20-70z', 'M93 152c-10-102 124-102 114 0-7-16-10-26-18-34H114c-8 8-14 18-18 34z'],
  ['M96 76a26 26 0 1 1 36-28h36a26 26 0 1 1 36 28l4 70H92z', 'M93 146c-6-96 120-96 114 0-23-14-40-34-54-50-14 16-34 36-54 50z'],
  ['M124 44a26 26 0 1 1 52 0l26 90H98z', 'M93 144c-6-96 120-96 114 0-19-24-36-36-70-40-18 6-30 16-38 40z'],
] as const

export function drawAvatar(n: number): string {
  const pen = new Pen()
  const { main, accent, wall } = pick(tints, n)
  const skin = pick(skins, n * 3 + 1)
  const hair = pick(hairs, n * 2 + (n >> 3))
  const [back, front] = pick(cuts, n + (n >> 2))
  return pen.picture(240, 240, [
    rect(0, 0, 300, 300, 0, pen.down(lighter(wall, 0.2), lighter(main, 0.45))), disc(70, 60, 90, '#ffffff', 'opacity=".28"'),
    path(back, darker(hair, 0.12)),
    path('M40 300c0-70 40-92 84-96h52c44 4 84 26 84 96z', pen.down(n % 2 ? accent : main, darker(n % 2 ? accent : main, 0.15))),
    path('M128 180h44v28c0 26-44 26-44 0z', darker(skin, 0.12)),
    disc(95, 152, 12, skin), disc(205, 152, 12, skin), path('M96 136c0-74 108-74 108 0v16c0 66-108 66-108 0z', pen.down(lighter(skin, 0.15), skin)),
    oval(113, 168, 11, 7, '#ff8f80', 'opacity=".42"'), oval(187, 168, 11, 7, '#ff8f80', 'opacity=".42"'),
    ...(n % 3 === 1 ? [stroke('M114 150q9-9 18 0M168 150q9-9 18 0', '#3a2f38', 5)] : [oval(124, 148, 6, 8, '#3a2f38'), oval(176, 148, 6, 8, '#3a2f38'), disc(126, 145, 2, '#fff'), disc(178, 145, 2, '#fff')]),
    n % 4 === 2 ? stroke('M132 176q18 20 36 0z', '#c9574f', 4, 'style="fill:#fff"') : stroke('M136 176q14 13 28 0', '#c9574f', 5),
    path(front, pen.down(lighter(hair, 0.16), hair)),
    n % 5 === 3 ? stroke('M106 148a18 18 0 1 0 36 0a18 18 0 1 0-36 0M158 148a18 18 0 1 0 36 0a18 18 0 1 0-36 0M142 146q8-5 16 0', '#454a5c', 4) : '',
  ].join(''), '0 0 300 300')
}

/** The placeholder for a free seat in a group. */
export function drawEmptySeat(): string {
  const pen = new Pen()
  return pen.picture(240, 240, rect(0, 0, 240, 240, 0, '#fbf6f2') + disc(120, 120, 108, 'none', 'stroke="#e5c9b4" stroke-width="7" stroke-dasharray="19 15"') + stroke('M120 80v80M80 120h80', '#dcae8e', 13))
}
