/*
 * Paints a landscape that depends only on the place's name. Its hash picks the palette, the sun's
 * position, the hill outlines and whether a boat or a pavilion stands in front. Layers run from
 * far to near: sky, sun, clouds, three ridges, water, then the object.
 */
import { darker, disc, group, lighter, numberOf, oval, path, Pen, rect, stroke } from './paint'

/** Palettes, as `[sky, haze, far hills, near ground, water]`. */
const lights = [
  ['#8fd0f5', '#fdf1d8', '#7aa9c9', '#3f8f7c', '#9ad8e6'],
  ['#f7b48a', '#ffe9c4', '#b98aa6', '#6d5a86', '#f3c7a5'],
  ['#a9dcc9', '#f6fbe9', '#7fb89a', '#3d8a5e', '#bfe8d6'],
  ['#8fb4f2', '#f4e6f7', '#8b93c9', '#4f6aa8', '#b8cdf6'],
] as const

const ridge = (seed: number, base: number, high: number) => {
  // Each entry is an "x y" pair ready for a path. Heights reach 0.45 to 0.99 of high, so base 560
  // and high 330 put them between y 233.3 and 411.5.
  const tops = [0, 1, 2, 3, 4].map(at => `${at * 200 + ((seed * (at + 3)) % 70)} ${base - high * (0.45 + ((seed * (at + 7)) % 55) / 100)}`)
  return `M-40 ${base}Q${tops[0]} 140 ${base - high * 0.4}T300 ${base - high * 0.5}L${tops[2]}Q560 ${base - high * 0.2} 640 ${base - high * 0.6}T860 ${base}z`
}

/** An 800 × 800 landscape: hills over water, with a boat or a pavilion. */
export function drawScenery(place: string): string {
  const pen = new Pen()
  const seed = numberOf(place)
  // Dropping three bits keeps the palette independent of the parity that chooses boat or pavilion
  // below.
  const [sky, haze, far, near, water] = lights[(seed >> 3) % lights.length]!
  const sun = 180 + (seed % 5) * 110
  // The water starts at 590 and hides the foot of the nearest ridge, whose base is 600. Cloud
  // positions wrap around: a sun at 510 puts the first cloud at 40 rather than 840.
  return pen.picture(800, 800, [
    rect(0, 0, 800, 800, 0, pen.down(sky, haze)),
    disc(sun, 210, 190, pen.glow('#ffffffd0', '#ffffff40', '#ffffff00')), disc(sun, 210, 54, '#fffaf0'),
    oval((sun + 330) % 800, 170, 90, 18, '#ffffff', 'opacity=".7"'), oval((sun + 390) % 800, 150, 60, 16, '#ffffff', 'opacity=".7"'),
    path(ridge(seed, 560, 330), pen.down(lighter(far, 0.25), lighter(far, 0.6))),
    path(ridge(seed + 17, 580, 220), pen.down(far, lighter(far, 0.4))),
    path(ridge(seed + 41, 600, 130), pen.down(near, lighter(near, 0.25))),
    rect(0, 590, 800, 210, 0, pen.down(water, lighter(water, 0.5))),
    ...[628, 668, 716].map((y, at) => stroke(`M${80 + at * 150} ${y}h${190 - at * 30}m60 0h40`, '#ffffff', 5, 'opacity=".65"')),
    seed % 2
      ? group('translate(470 640)', path('M0 0h210q-24 46-60 46H52Q20 46 0 0z', pen.down('#a8683f', '#6f4026')),
        path('M60 0q44-56 96 0z', '#f4d9a8'), stroke('M186-70 214 30', '#6f4026', 7))
      : group('translate(500 470)', rect(26, 74, 12, 96, 3, '#a2452f'), rect(132, 74, 12, 96, 3, '#a2452f'), rect(0, 166, 170, 14, 4, darker(near, 0.3)),
        path('M-26 82Q40 66 85 10q45 56 111 72z', pen.down('#d2694a', '#8f3a28')), disc(85, 8, 8, '#f2c46b')),
  ].join(''))
}
