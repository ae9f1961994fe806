/*
 * Turns a tile's zoom, column and row into a 256 × 256 SVG map of streets, blocks, place names and
 * a river. tileOf reads the three numbers from a URL, and drawMapTile works in world units, where
 * bend shifts each point before it is moved into the tile. Block kinds come from hashed grid
 * positions, so neighbouring tiles agree without sharing any state.
 */
import { centred, numberOf, path, Pen, pick, rect, stroke, text } from './paint'

/** The map tile URL template, in the format of the client's setting. */
export const mapTiles = '/uploads/image/map/{z}/{x}/{y}'

/** Parses a tile URL. */
export function tileOf(address: string): [zoom: number, x: number, y: number] | undefined {
  // Without a match the empty array leaves no numbers, and the result is undefined.
  const [, ...numbers] = /\/map\/(\d{1,2})\/(\d{1,7})\/(\d{1,7})$/.exec(address) ?? []
  return numbers.length ? numbers.map(Number) as [number, number, number] : undefined
}

/** One unit is one pixel at this, the highest, zoom. Drawing depends only on position, so tiles and zoom levels line up. */
const closest = 18
const block = 320

/** Distorts the street grid slightly, depending on position. */
const bend = (x: number, y: number): [number, number] =>
  [x + 70 * Math.sin(y / 910) + 40 * Math.sin(y / 370 + x / 1500), y + 70 * Math.sin(x / 820 + 1) + 30 * Math.sin(x / 290 + y / 1300)]

/** Every fourth street is one rank larger. */
const rankOf = (line: number): number => (line % 4 ? 0 : line % 16 ? 1 : line % 64 ? 2 : 3)

const places = ['桂花公园', '书香小区', '第三小学', '老菜场', '春江花园', '邮电新村', '文体中心', '茶叶市场', '湖滨广场', '北山街道']

export function drawMapTile(zoom: number, tileX: number, tileY: number): string {
  // World units per pixel: 1 at zoom 18 and 4 at zoom 16, where a tile spans 1024 units.
  const unit = 2 ** (closest - zoom)
  const side = 256 * unit
  const [left, top] = [tileX * side, tileY * side]
  const corner = (x: number, y: number) => bend(x, y).map((value, axis) => ((value - [left, top][axis]!) / unit).toFixed(1)).join(' ')

  /** The grid lines that may cross this tile, spaced `apart` blocks. */
  const lines = (from: number, apart: number) => {
    const step = apart * block
    // The margin of 200 units exceeds the largest bend (110 across, 100 down), so a street whose
    // straight line lies outside can still bend into view. With from 0, side 256 and apart 1 this
    // yields lines -1 to 2.
    const first = Math.floor((from - 200) / step)
    return Array.from({ length: Math.ceil((from + side + 200) / step) - first + 1 }, (_, n) => (first + n) * apart)
  }
  // Samples run from 3/8 of a side before the tile to 3/8 past it. In steps of an eighth,
  // neighbours at one zoom sample the same points and their streets join.
  const bends = Array.from({ length: 15 }, (_, n) => (n - 3) / 8 * side)
  const upright = (line: number) => `M${bends.map(y => corner(line * block, top + y)).join('L')}`
  const level = (line: number) => `M${bends.map(x => corner(left + x, line * block)).join('L')}`

  // Streets thin out by powers of four, matching rankOf, so the minor ones go first. Zoom 15 (unit
  // 8) keeps every line, zoom 14 (unit 16) every fourth.
  const apart = Math.max(1, 4 ** Math.ceil(Math.log(unit / 8) / Math.log(4)))
  const columns = lines(left, apart)
  const rows = lines(top, apart)

  const blocks = columns.flatMap(column => rows.map(row => {
    const kind = numberOf(`${column}/${row}`)
    const [x, y, edge] = [column * block, row * block, apart * block]
    const at = (a: number, b: number) => corner(x + a * edge, y + b * edge)
    const field = (a: number, b: number, c: number, d: number) => `M${at(a, b)}L${at(c, b)}L${at(c, d)}L${at(a, d)}z`
    const named = zoom >= 16 && kind % 7 < 2
    const [nameX = 0, nameY = 0] = at(0.5, 0.5).split(' ').map(Number)
    // Skips labels that the tile's edge would cut off.
    const name = named && nameX > 40 && nameX < 216 && nameY > 16 && nameY < 244
      ? text(pick(places, kind), nameX, nameY, 12, '#7a7268', `${centred} stroke="#fff" stroke-width="3" paint-order="stroke"`) : ''
    if (kind % 9 === 0) return [path(field(0, 0, 1, 1), '#d3e8c6'), name]
    if (zoom < 16) return ['', name]
    return [path(field(0.14, 0.14, 0.46, 0.8) + field(0.56, 0.14, 0.86, 0.42) + field(0.56, 0.54, 0.86, 0.84), '#e9e4da'), name]
  }))

  const river = [-1, 0, 1, 2].map(n => (Math.floor(left / (block * 40)) + n) * 40 + 7).map(upright).join('')
  const streets = [0, 1, 2, 3].map(rank => ({
    width: Math.min(18, [26, 44, 70, 90][rank]! / unit + [0, 1, 2, 3][rank]!),
    way: [...columns.filter(line => rankOf(line) === rank).map(upright), ...rows.filter(line => rankOf(line) === rank).map(level)].join(''),
    colour: ['#ffffff', '#ffffff', '#ffe7a3', '#ffd27d'][rank]!,
  })).filter(({ way }) => way)

  // All street edges are painted before any street surface, so crossings stay open, and names come
  // last to stay on top.
  return new Pen().picture(256, 256, rect(0, 0, 256, 256, 0, '#f4f1ea') + blocks.map(([ground]) => ground).join('') +
    stroke(river, '#a9d3ec', 190 / unit + 2) +
    streets.map(({ way, width }) => stroke(way, '#ddd5c8', width + 1.5)).join('') + streets.map(({ way, width, colour }) => stroke(way, colour, width)).join('') +
    blocks.map(([, name]) => name).join(''))
}
