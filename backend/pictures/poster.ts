/*
 * Derives a 600 × 840 film poster from a title alone. The title's hash picks the palette, the
 * scene, the place of the sun or moon and the stars, so a title keeps its poster. Each scene takes
 * the same four arguments and returns SVG shapes, which drawPoster layers between the sky and the
 * lettering.
 */
import { bold, centred, darker, disc, lighter, mix, numberOf, path, Pen, pick, rect, stroke, text } from './paint'

/** Palettes, as `[upper sky, horizon, foreground, light]`. */
const moods = [
  ['#101a3f', '#54548f', '#0b1026', '#ffe9b8'], ['#f28b5b', '#ffd79a', '#5a2b3f', '#fff3d6'], ['#0f4c5c', '#7fc8b8', '#0a2a35', '#f6f1d5'],
  ['#3a1d52', '#e0567a', '#1c0f2e', '#ffd7e0'], ['#7fb6d9', '#f4f1e8', '#2f4a5e', '#ffffff'], ['#8a2f2b', '#f0a35a', '#2c0f12', '#ffe0b0'],
] as const

type Scene = (front: string, light: string, seed: number, pen: Pen) => string

/**
 * Seven points 100 apart, each raised by less than high: with y 560 and high 210 they lie between
 * 351 and 560. The remainder relies on a seed that is not negative.
 */
const ridge = (y: number, high: number, fill: string, seed: number) =>
  path(`M0 840V${y}${[...Array(7).keys()].map(at => `L${at * 100} ${y - ((seed * (at + 3) ** 2) % high)}`).join('')}V840z`, fill)

/**
 * Goes from back to front, since later ridges cover earlier ones; the farther a ridge, the more
 * light is mixed in.
 */
const mountains: Scene = (front, light, seed) => ridge(560, 210, mix(front, light, 0.32), seed) + ridge(640, 160, mix(front, light, 0.14), seed + 41) + ridge(720, 90, front, seed + 13)

const town: Scene = (front, light, seed) => [...Array(11).keys()].map(at => {
  const height = 130 + (seed * (at + 2) ** 2) % 250
  // Nine window slots in two columns, lit by remainder. In every third tower at * n adds nothing,
  // so its windows are all lit or all dark.
  const windows = [...Array(9).keys()].filter(n => (seed + at * n) % 3 === 0)
    .map(n => rect(at * 56 + 10 + (n % 2) * 20, 850 - height + 24 + Math.floor(n / 2) * 36, 10, 16, 1, light, 'opacity=".75"')).join('')
  return rect(at * 56, 840 - height, 50, height, 3, at % 2 ? front : mix(front, light, 0.1)) + windows
}).join('')

const sea: Scene = (front, light, _, pen) => rect(0, 560, 600, 280, 0, pen.down(mix(front, light, 0.35), front)) +
  [0, 1, 2, 3, 4, 5].map(at => stroke(`M${240 - at * 26} ${584 + at * 34}h${120 + at * 52}`, light, 5, `opacity="${0.7 - at * 0.1}"`)).join('') +
  path('M196 560h150l-26 34h-98z', darker(front, 0.4)) + path('M266 430v122h-66zM276 450v102h56z', lighter(front, 0.82))

/**
 * The dashes widen by 4 and start 2 further left each time, so they stay centred on x 300.
 */
const road: Scene = (front, light) => rect(0, 600, 600, 240, 0, front) + path('M288 600h24l190 240H98z', mix(front, light, 0.2)) +
  [0, 1, 2, 3].map(at => rect(300 - 2 - at * 2, 622 + at * at * 16, 4 + at * 4, 14 + at * 10, 2, light)).join('') +
  disc(372, 520, 17, darker(front, 0.3)) + path('M350 546q22-16 44 0l8 84h-18l-6 60h-12l-6-60h-18z', darker(front, 0.3))

/** A film poster, derived from the title. */
export function drawPoster(title: string): string {
  const pen = new Pen()
  const seed = numberOf(title)
  const [top, horizon, front, light] = pick(moods, seed)
  const [x, y] = [150 + (seed % 300), 210 + (seed % 90)]
  const stars = [...Array(16).keys()].map(at => disc((seed * (at + 5)) % 600, (seed * (at + 11)) % 330, 1.5 + (at % 3), light, 'opacity=".6"')).join('')
  const signs = [...title]
  // Five characters or fewer keep the full 92; thirteen give 40. An empty title divides to
  // Infinity, which the minimum also turns into 92.
  const size = Math.min(92, 520 / signs.length)
  // The scene uses the seed without its lowest three bits. With the plain seed, even palettes
  // would only ever meet even scenes, as 6 and 4 share a factor.
  return pen.picture(600, 840, [
    rect(0, 0, 600, 840, 0, pen.down(top, mix(top, horizon, 0.55), horizon)), stars,
    disc(x, y, 220, pen.glow(`${light}80`, `${light}00`)), disc(x, y, 74, light),
    pick([mountains, town, sea, road], seed >> 3)(front, light, seed, pen),
    rect(0, 600, 600, 240, 0, pen.down(`${front}00`, `${front}d8`)),
    text(title, 300, 752, size, '#ffffff', `${bold} ${centred} letter-spacing="4"`),
    text('A FILM BY VELA PICTURES', 300, 796, 19, '#ffffff', `${centred} opacity=".7" letter-spacing="4"`),
  ].join(''))
}
