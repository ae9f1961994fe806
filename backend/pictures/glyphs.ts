/*
 * Holds the white icons used across the pictures, each paired with a default tone, and finds them
 * by loosely written names. An icon is a function of its background colour: shapes are painted in
 * white, and details inside them in that colour, so that they look cut out. Small helpers build
 * the markup, and a few icons share a base shape or call another icon. For a lookup, the name is
 * reduced to a plain form, turned into the icon's own key through a map, and used to fetch the
 * tone and drawing.
 */
import { bold, centred, disc, rect, stroke, text } from './paint'
import type { Tone } from './banner'

/** A white icon on a 120 × 120 canvas, with details in the background colour. */
type Glyph = (ground: string) => string

/**
 * Other code finds white by its text in order to recolour it. Some icons below replace this value
 * with the background colour, and the card tiles look for both #ffffff and the short #fff that a
 * few icons write by hand. Another notation, such as a colour word, would escape the tiles' search
 * and leave those shapes white.
 */
const white = '#ffffff'
/**
 * A whole attribute, passed as the extra text of a shape. Use it in place of another opacity and
 * not beside one, because an element can't carry the same attribute twice.
 */
const pale = 'opacity=".6"'
/**
 * The extra text gets a leading space only when there is some, which keeps it apart from the fill.
 * It can hold any attributes: an opacity for faded parts, or a rotation as in the moments icon.
 * The fill appears exactly once, so replacing white in the result with the background colour, as
 * the movie, live and flash icons do, is enough to turn the whole shape into a cut-out.
 */
const solid = (d: string, more = '') => `<path d="${d}" fill="${white}"${more && ' ' + more}/>`
/**
 * The defaults suit outlines on the background. Details drawn over a white shape must pass the
 * background colour, or they would be white on white.
 */
const line = (d: string, colour = white, width = 6) => stroke(d, colour, width)
/**
 * Text is centred on x, while y is the baseline. A character of size 24 in the middle of the
 * canvas therefore gets y 68 and not 60.
 */
const letters = (words: string, x: number, y: number, size: number, colour: string) => text(words, x, y, size, colour, `${bold} ${centred}`)
/**
 * The path is drawn around 0,0 with its tip 10 above, so the scale is the size divided by 10: size
 * 15 gives 1.5, and size 36 at 60,60 puts the tip at y 24. The move is written before the scale,
 * which keeps x and y in canvas units.
 */
const star = (x: number, y: number, size: number, colour = white) => `<path d="M0-10l3 6.600 7 .8-5.200 4.800 1.400 7L0 5.600l-6.200 3.600 1.400-7L-10-2.600l7-.8z" fill="${colour}" transform="translate(${x} ${y}) scale(${size / 10})"/>`
/**
 * A page with its top right corner cut off, covering x 34 to 86 and y 30 to 94. It has no details
 * in the background colour, so one string built at load serves the refund, orders and task icons,
 * which add their own lines on top.
 */
const sheet = solid('M38 30h36l12 12v48q0 4-4 4H38q-4 0-4-4V34q0-4 4-4z')
/**
 * The faded flap comes first, so the solid body covers its lower part. The wallet and toPay icons
 * both start from this string; inside their functions the name means this constant and not the
 * record's key of the same name.
 */
const wallet = solid('M32 44l44-16q6-2 8 4l4 12z', pale) + rect(28, 42, 64, 46, 10, white)

/**
 * The first item is the tone and the second the drawing, which is why callers read index 1.
 * Details are painted over the white in the colour passed in, so that colour has to match what
 * lies behind the icon. Order matters within an icon, since later shapes cover earlier ones. The
 * gift, category and member entries borrow another icon's drawing and keep their own key and tone;
 * they look it up when called, by which time the record is complete. A renamed icon must be
 * changed in those calls too, because string keys aren't checked.
 */
const glyphs: Record<string, [Tone, Glyph]> = {
  mall: ['red', c => solid('M34 46h52l5 40q0 7-7 7H36q-7 0-7-7z') + line('M47 52V42a13 13 0 0 1 26 0v10', white, 6) + line('M48 64q12 14 24 0', c, 5)],
  coupon: ['orange', c => solid('M28 40h64v12a9 9 0 0 0 0 18v12H28V70a9 9 0 0 0 0-18z') + line('M52 48l8 10 8-10M60 58v16M51 61h18M51 68h18', c, 4)],
  signIn: ['green', c => rect(30, 36, 60, 54, 11, white) + line('M44 30v12M76 30v12') + line('M32 50h56', c, 3) + line('M47 67l9 9 17-16', c, 6)],
  phoneTopUp: ['blue', c => rect(38, 26, 42, 68, 10, white) + rect(43, 34, 32, 46, 3, c) + disc(59, 87, 3, c) + solid('M62 39L50 59h9l-3 16 13-21h-9z')],
  movie: ['purple', c => rect(28, 48, 64, 42, 8, white) + solid('M29 42l58-14 3 11-58 14z', pale) + solid('M54 58v22l19-11z').replace(white, c)],
  food: ['orange', c => solid('M28 62h64q-2 28-24 28H52Q30 90 28 62z') + line('M46 52q-6-8 0-14M60 52q-6-8 0-18M74 52q-6-8 0-14', white, 5) + line('M42 72q3 8 10 9', c, 4)],
  courier: ['blue', c => rect(24, 42, 42, 36, 6, white) + solid('M70 52h13l13 14v12H70z', 'opacity=".75"') + disc(42, 81, 10, c) + disc(42, 81, 6, white) + disc(80, 81, 10, c) + disc(80, 81, 6, white)],
  travel: ['green', () => solid('M92 32q-6-6-14 2L66 46 34 36l-6 6 27 16-12 12-11-2-5 5 14 6 6 14 5-5-2-11 12-12 16 27 6-6-10-32 12-12q8-8 6-10z')],
  points: ['gold', c => disc(70, 66, 25, white, pale) + disc(54, 54, 27, white) + star(54, 55, 16, c)],
  team: ['pink', c => disc(78, 46, 12, white, pale) + solid('M66 84q0-22 14-22 17 0 17 20v2z', pale) + disc(50, 44, 15, white) + solid('M22 90q0-28 28-28t28 28z') + line('M44 76l5 5 9-9', c, 4)],
  wallet: ['orange', c => wallet + rect(70, 58, 24, 16, 8, c) + disc(79, 66, 3.5, white)],
  toPay: ['red', c => wallet + line('M48 54l9 11 9-11M57 65v16M48 68h18M48 75h18', c, 4)],
  toShip: ['orange', c => solid('M28 46l32-16 32 16-32 16z') + solid('M28 51l29 15v30L28 80z', 'opacity=".82"') + solid('M92 51L63 66v30l29-16z', pale) + line('M44 38l32 16v10', c, 4)],
  toReceive: ['blue', c => rect(24, 42, 42, 36, 6, white) + solid('M70 52h13l13 14v12H70z', 'opacity=".75"') + disc(42, 81, 10, c) + disc(42, 81, 6, white) + disc(80, 81, 10, c) + disc(80, 81, 6, white) + line('M36 59l7 7 12-12', c, 5)],
  toReview: ['green', c => solid('M30 34h60q6 0 6 6v36q0 6-6 6H66L52 94V82H30q-6 0-6-6V40q0-6 6-6z') + star(60, 58, 15, c)],
  refund: ['purple', c => sheet + line('M50 52l10 12 10-12M60 64v18M50 66h20M50 74h20', c, 4) + disc(86, 84, 14, c) + line('M80 84h12M80 84l5-5M80 84l5 5', white, 4)],
  orders: ['blue', c => sheet + line('M46 54h28M46 66h28M46 78h16', c, 5)],
  favourites: ['pink', c => solid('M60 92C10 58 28 28 46 30q10 1 14 11 4-10 14-11c18-2 36 28-14 62z') + line('M40 50q0-10 8-11', c, 4)],
  footprints: ['gold', () => '<g fill="#fff"><ellipse cx="46" cy="62" rx="13" ry="19" transform="rotate(-10 46 62)"/><circle cx="43" cy="88" r="9"/><g opacity=".7"><ellipse cx="76" cy="46" rx="13" ry="19" transform="rotate(10 76 46)"/><circle cx="78" cy="72" r="9"/></g></g>'],
  address: ['green', c => solid('M60 96C22 60 32 26 60 26s38 34 0 70z') + disc(60, 54, 12, c)],
  location: ['red', c => solid('M60 88C30 56 38 24 60 24s30 32 0 64z') + disc(60, 49, 10, c) + line('M40 82q-14 4-8 10 28 8 56 0 6-6-8-10', white, 5)],
  service: ['blue', c => line('M32 66V58a28 28 0 0 1 56 0v8', white, 7) + rect(24, 58, 17, 26, 8, white) + rect(79, 58, 17, 26, 8, white) + line('M87 84q0 11-20 11', white, 5) + disc(62, 95, 5, white) + line('M52 68q8 8 16 0', white, 5) + (c && '')],
  settings: ['dark', c => `<g fill="#fff">${[0, 45, 90, 135].map(turn => `<rect x="52" y="25" width="16" height="70" rx="5" transform="rotate(${turn} 60 60)"/>`).join('')}</g>` + disc(60, 60, 26, white) + disc(60, 60, 12, c)],
  invite: ['red', c => solid('M30 48h60v36q0 9-9 9H39q-9 0-9-9z', 'opacity=".85"') + rect(26, 40, 68, 18, 6, white) + rect(54, 40, 12, 53, 0, c) + line('M60 38c-24 0-22-18-10-14 6 2 10 14 10 14s4-12 10-14c12-4 14 14-10 14z', white, 5)],
  message: ['green', c => solid('M60 28c22 0 37 13 37 29S82 86 60 86q-6 0-12-2l-17 8 4-16q-12-8-12-19c0-16 15-29 37-29z') + disc(44, 57, 5, c) + disc(60, 57, 5, c) + disc(76, 57, 5, c)],
  scan: ['blue', () => line('M30 46V36q0-6 6-6h10M74 30h10q6 0 6 6v10M90 74v10q0 6-6 6H74M46 90H36q-6 0-6-6V74M30 60h60', white, 7)],
  search: ['blue', () => disc(55, 55, 22, 'none', 'stroke="#fff" stroke-width="8"') + line('M72 72l18 18', white, 9)],
  notice: ['orange', c => solid('M28 50h14l30-18v56L42 70H28q-4 0-4-4V54q0-4 4-4z') + line('M82 48q10 12 0 24M48 72l5 18', white, 6) + (c && '')],
  gift: ['pink', c => glyphs.invite![1](c)],
  vip: ['gold', c => solid('M26 40l18 14 16-24 16 24 18-14-8 44q-1 5-6 5H40q-5 0-6-5z') + line('M48 66l12 12 12-12', c, 6)],
  game: ['purple', c => solid('M42 40h36c18 0 22 46 12 48-8 2-14-16-20-16H50c-6 0-12 18-20 16-10-2-6-48 12-48z') + line('M44 50v14M37 57h14', c, 5) + disc(78, 51, 4, c) + disc(72, 62, 4, c)],
  fresh: ['green', c => solid('M60 46c10-12 34-8 32 16-2 20-18 34-32 28-14 6-30-8-32-28-2-24 22-28 32-16z') + solid('M62 40q2-16 20-16-2 16-20 16z', pale) + line('M42 56q-4 6 0 14', c, 5)],
  digital: ['blue', c => rect(28, 34, 64, 44, 7, white) + rect(34, 40, 52, 32, 3, c) + rect(20, 82, 80, 8, 4, white)],
  clothing: ['pink', c => solid('M46 30q14 12 28 0l20 12-8 19-9-4v31q0 4-4 4H47q-4 0-4-4V57l-9 4-8-19z') + line('M50 60h8', c, 4)],
  beauty: ['pink', c => rect(46, 60, 28, 34, 5, white) + solid('M50 56V36q0-6 12-13l8-3v36z', 'opacity=".78"') + line('M46 68h28', c, 4)],
  home: ['orange', c => solid('M60 28l36 30q2 5-4 5h-4v25q0 5-5 5H37q-5 0-5-5V63h-4q-6 0-4-5z') + rect(52, 68, 16, 25, 4, c)],
  baby: ['gold', c => disc(60, 62, 31, white) + disc(36, 40, 11, white, pale) + disc(84, 40, 11, white, pale) + disc(50, 60, 4, c) + disc(70, 60, 4, c) + line('M52 73q8 8 16 0', c, 5)],
  sport: ['green', c => disc(60, 60, 32, white) + line('M60 28v64M28 60h64M40 36q16 24 0 48M80 36q-16 24 0 48', c, 4)],
  appliances: ['purple', c => rect(34, 26, 52, 68, 9, white) + disc(60, 64, 19, c) + disc(60, 64, 12, white, pale) + disc(45, 36, 4, c) + line('M62 36h14', c, 4)],
  oil: ['red', c => rect(30, 28, 40, 64, 6, white) + rect(38, 37, 24, 18, 3, c) + line('M72 50h8v26q6 10 10 0V50L80 38', white, 6)],
  charging: ['green', () => solid('M66 24L34 66h20l-6 32 36-46H62z')],
  hotel: ['blue', c => rect(28, 34, 34, 58, 5, white) + rect(64, 52, 28, 40, 5, white, pale) + [46, 60, 74].map(y => line(`M38 ${y}h4M49 ${y}h4`, c, 5)).join('')],
  train: ['blue', c => rect(36, 26, 48, 58, 14, white) + rect(43, 38, 34, 18, 4, c) + disc(48, 70, 4, c) + disc(72, 70, 4, c) + line('M44 86l-8 9M76 86l8 9')],
  card: ['purple', c => rect(26, 36, 68, 48, 8, white) + rect(26, 47, 68, 10, 0, c) + line('M36 72h16', c, 5)],
  shop: ['orange', c => solid('M34 30h52l8 22q0 10-10 10t-10-8q-2 8-14 8t-14-8q0 8-10 8T26 52z') + rect(34, 58, 52, 34, 5, white, 'opacity=".8"') + rect(54, 70, 14, 22, 3, c)],
  ranking: ['gold', c => rect(28, 62, 20, 30, 4, white, 'opacity=".75"') + rect(50, 42, 20, 50, 4, white) + rect(72, 54, 20, 38, 4, white, pale) + star(60, 54, 8, c) + star(60, 30, 9)],
  task: ['green', c => sheet + line('M43 52l5 5 8-9M43 74l5 5 8-9', c, 5) + line('M64 54h12M64 76h12', c, 5)],
  share: ['green', () => line('M42 60l36-20M42 60l36 22', white, 6) + disc(40, 60, 12, white) + disc(80, 38, 12, white) + disc(80, 82, 12, white)],
  school: ['blue', c => solid('M60 32l40 18-40 18-40-18z') + solid('M38 62v18q22 16 44 0V62L60 72z', 'opacity=".75"') + line('M94 54v22') + (c && '')],
  balance: ['red', c => disc(60, 60, 33, white) + line('M47 42l13 17 13-17M60 59v22M47 62h26M47 71h26', c, 5)],
  commission: ['gold', c => solid('M48 30h24l-6 12c28 12 32 50 10 50H44c-22 0-18-38 10-50z') + line('M51 56l9 11 9-11M60 67v14M51 70h18', c, 4)],
  security: ['blue', c => solid('M60 26l30 11v21q0 26-30 38-30-12-30-38V37z') + line('M46 60l11 11 18-19', c, 6)],
  live: ['pink', c => rect(26, 36, 46, 48, 10, white) + solid('M76 54l20-11v34L76 66z', pale) + solid('M43 49v22l17-11z').replace(white, c)],
  flash: ['red', c => disc(60, 64, 29, white) + rect(53, 24, 14, 10, 4, white) + solid('M64 46L50 67h9l-3 15 14-21h-9z').replace(white, c)],
  medicine: ['green', c => rect(28, 40, 64, 50, 10, white) + line('M48 38v-8h24v8') + line('M60 53v24M48 65h24', c, 8)],
  pet: ['orange', () => '<g fill="#fff"><path d="M60 56c12 0 24 16 22 28-2 10-14 6-22 6s-20 4-22-6c-2-12 10-28 22-28z"/><ellipse cx="34" cy="58" rx="8" ry="10"/><ellipse cx="86" cy="58" rx="8" ry="10"/><ellipse cx="48" cy="40" rx="8" ry="11"/><ellipse cx="72" cy="40" rx="8" ry="11"/></g>'],
  cleaning: ['blue', c => line('M60 24v34', white, 7) + solid('M42 56h36l10 38H32z') + line('M46 76l-3 16M60 76v16M74 76l3 16', c, 4)],
  exchange: ['purple', () => line('M32 48h52L70 34M88 72H36l14 14', white, 8)],
  more: ['dark', () => [44, 76].flatMap(x => [44, 76].map(y => rect(x - 12, y - 12, 24, 24, 8, white, x === y ? '' : pale))).join('')],
  category: ['purple', c => glyphs.more![1](c)],
  cart: ['red', () => line('M24 34h11l9 38h36l9-28H39', white, 7) + solid('M40 46h47l-8 24H45z', pale) + disc(50, 87, 6, white) + disc(75, 87, 6, white)],
  mine: ['blue', c => disc(60, 44, 16, white) + solid('M28 92q0-28 32-28t32 28z') + line('M51 79q9 7 18 0', c, 4)],
  member: ['gold', c => glyphs.vip![1](c)],
  new: ['red', c => star(60, 60, 36) + letters('新', 60, 68, 24, c)],
  moments: ['green', () => Array.from({ length: 8 }, (_, n) => solid('M49 27a35 35 0 0 1 21-.5v22z', `transform="rotate(${n * 45} 60 60)"`)).join('')],
  call: ['green', () => solid('M40 29q5-3 8 2l7 13q2 4-2 7l-5 4q6 12 18 18l4-5q3-4 7-2l13 7q5 3 2 8l-4 7q-4 6-12 4-38-10-47-47-2-8 4-12z')],
  envelope: ['red', c => rect(35, 27, 50, 66, 8, white) + line('M35 46q25 18 50 0', c, 4) + disc(60, 57, 9, c)],
  simCard: ['purple', c => solid('M42 27h26l18 18v41q0 7-7 7H42q-7 0-7-7V34q0-7 7-7z') + rect(46, 56, 29, 26, 5, c) + line('M60.500 56v26M46 69h29', white, 3)],
  briefcase: ['blue', c => line('M48 42v-6q0-5 5-5h14q5 0 5 5v6', white, 5) + rect(28, 42, 64, 46, 8, white) + line('M28 62h64', c, 4) + rect(53, 56, 14, 13, 3, c)],
  sprout: ['green', () => line('M60 90V58M42 90h36') + solid('M60 62Q58 32 92 30 94 62 60 62z') + solid('M58 70Q28 72 28 44q30 0 30 26z', 'opacity=".75"')],
  tree: ['green', c => disc(60, 46, 20, white) + disc(44, 60, 16, white) + disc(76, 60, 16, white) + rect(44, 56, 32, 20, 0, white) + line('M60 76v16M46 92h28') + line('M60 74V54M60 66l9-8', c, 4)],
  wheel: ['red', c => disc(60, 60, 33, white) + line('M60 27v66M27 60h66M37 37l46 46M83 37L37 83', c, 3) + disc(60, 60, 12, c) + solid('M60 50l6 14H54z')],
  growth: ['orange', () => rect(31, 70, 14, 20, 3, white, pale) + rect(53, 60, 14, 30, 3, white, 'opacity=".8"') + rect(75, 50, 14, 40, 3, white) + line('M32 56l18-14 11 6 23-18M73 29h12v12', white, 5)],
  pie: ['gold', () => solid('M56 34v30h30a30 30 0 1 1-30-30z') + solid('M64 26a30 30 0 0 1 30 30H64z', pale)],
  network: ['purple', () => line('M60 44v16M37 76V60h46v16', white, 5) + disc(60, 38, 12, white) + disc(37, 80, 11, white) + disc(83, 80, 11, white)],
  warehouse: ['orange', c => solid('M26 50l34-22 34 22v40H26z') + rect(42, 58, 36, 32, 2, c) + line('M46 68h28M46 79h28', white, 4)],
  play: ['dark', c => rect(27, 33, 66, 54, 12, white) + `<path d="M53 47l21 13-21 13z" fill="${c}"/>`],
  pen: ['pink', () => solid('M33 74l38-42q4-4 8 0l9 9q3 4 0 7L48 87l-18 4z') + line('M64 90h26', white, 5)],
  flame: ['red', c => solid('M60 25c5 17 26 26 26 46a26 25 0 0 1-52 0c0-12 8-19 11-29 6 3 9 8 10 14 6-7 8-18 5-31z') + `<path d="M60 66q11 9 10 16a10 9 0 0 1-20 0q0-7 10-16z" fill="${c}"/>`],
  car: ['orange', c => solid('M41 35h38q4 0 5 4l6 19q4 2 4 8v18q0 4-4 4h-6q-4 0-4-4v-3H40v3q0 4-4 4h-6q-4 0-4-4V66q0-6 4-8l6-19q1-4 5-4z') + `<path d="M43 42h34l4 14H39z" fill="${c}"/>` + disc(39, 69, 5, c) + disc(81, 69, 5, c)],
}

/** Alternative icon names used by the services. */
const aliases: Record<string, string> = {
  shopping: 'mall', coupons: 'coupon', sign: 'signIn', checkin: 'signIn', phone: 'phoneTopUp', topup: 'phoneTopUp', recharge: 'phoneTopUp', cinema: 'movie', film: 'movie',
  express: 'courier', delivery: 'courier', plane: 'travel', flight: 'travel', integral: 'points', coin: 'points', fans: 'team', pay: 'toPay', ship: 'toShip', receive: 'toReceive',
  review: 'toReview', order: 'orders', favorite: 'favourites', collect: 'favourites', footprint: 'footprints', customer: 'service', setting: 'settings', bell: 'notice', redpacket: 'commission',
  crown: 'vip', fruit: 'fresh', supermarket: 'cart', dress: 'clothing', makeup: 'beauty', furniture: 'home', charge: 'charging', store: 'shop', merchant: 'shop', rank: 'ranking',
  money: 'balance', cash: 'balance', all: 'more', user: 'mine', safe: 'security', video: 'live', grid: 'category', bank: 'card', map: 'location', swap: 'exchange',
  签到: 'signIn', 优惠券: 'coupon', 积分: 'points', 电影: 'movie', 美食: 'food', 快递: 'courier', 充值: 'phoneTopUp', 商城: 'mall', 会员: 'vip', 客服: 'service', 更多: 'more',
}

/**
 * Makes spelling variants equal: Phone-Top_Up and phoneTopUp both become phonetopup. The pattern
 * removes everything but letters and digits of any script, so Chinese names pass through
 * unchanged, where a pattern for a to z would erase them. It must be declared above the map, which
 * calls it while the module loads.
 */
const plain = (name: string) => name.toLowerCase().replace(/[^\p{L}\p{N}]/gu, '')
/**
 * Leads from a plain name to the icon's real key, for example phonetopup to phoneTopUp. Icon names
 * are reduced here but aliases go in as written, so a new alias must already be in lower case
 * without spaces or dashes, or no lookup will reach it. Aliases come second and would win over an
 * icon with the same plain name. Their targets are ordinary strings, so a misspelt one isn't
 * reported and simply finds nothing.
 */
const byPlainName = new Map([...Object.keys(glyphs).map(name => [plain(name), name] as const), ...Object.entries(aliases)])

/**
 * The icons' own keys in the order of the record, without the aliases. Each of them also works as
 * a name for the lookup below.
 */
export const glyphNames = Object.keys(glyphs)
/**
 * Check-In becomes checkin, which the map turns into signIn, and the result is the green tone with
 * its drawing. A name that is neither an icon nor an alias gives undefined, so callers must handle
 * that or be sure of the name, as the card tiles are with their fixed ones. Going through the map
 * also keeps words such as constructor from matching a property that every object inherits.
 */
export const glyphOf = (name: string) => glyphs[byPlainName.get(plain(name)) ?? '']
