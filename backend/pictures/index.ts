import { encodeQR } from 'qr'
import { outline } from '../../src/kits/media/codes'
import { addressOf, orderOf, type Argument } from './address'
import { drawAvatar } from './avatar'
import { drawBanner, type Banner, type Tone } from './banner'
import { activity, zone } from './campaigns'
import { drawCard } from './cards'
import { drawChargers } from './chargers'
import { drawDetail } from './detail'
import { drawEstate } from './estate'
import { goods, isGoodsKind, type GoodsKind } from './goods'
import { simCard } from './goods/local'
import { drawIcon, iconNames } from './icon'
import { drawLogo, marketplaceTones } from './logo'
import { drawMapTile, mapTiles, tileOf } from './map'
import { drawPack } from './pack'
import { opening } from './opening'
import { disc, entryOf, group, numberOf, path, Pen, rect } from './paint'
import { drawPoster } from './poster'
import { drawScenery } from './scenery'
import { shared } from './shared'
import { giftBox } from './states'
import { studio } from './studio'
import { drawTile } from './tile'
import { anyColour, tintOf } from './tints'

export type { Banner, GoodsKind, Tone }
export { anyColour, iconNames, mapTiles, marketplaceTones }
export const sharedPictureNames = Object.keys(shared)
export const goodsKinds = Object.keys(goods) as GoodsKind[]

/** These functions return URLs that `drawPicture` renders. `colour` is a colour name such as "雾蓝". */
export const goodsPicture = (kind: GoodsKind, variant = 0, colour = '') => addressOf('goods', kind, variant, ...colour ? [colour] : [])
/** For goods without their own drawing: a box with their name and an optional icon. */
export const packPicture = (name: string, icon = '', colour = '') => addressOf('pack', name, icon, colour)
export const detailPicture = (kind: GoodsKind, n = 0) => addressOf('detail', kind, n)
/** The front of a prepaid card: its name, what it grants, and its kind. */
export const cardPicture = (name: string, grants: string, kind: string) => addressOf('card', name, grants, kind)
/** A travel destination. */
export const sceneryPicture = (place: string) => addressOf('scenery', place)
/** A housing estate. */
export const estatePicture = (name: string) => addressOf('estate', name)
/** A charging station for electric cars. */
export const chargersPicture = (name: string) => addressOf('chargers', name)
/** A phone card with its plan's name and data allowance on it. */
export const simCardPicture = (plan: string, data: string, variant: number) => addressOf('simCard', plan, data, variant)
export const avatarPicture = (n: number) => addressOf('avatar', n)
/** A stable avatar for a person without an account, derived from the nickname. */
export const faceOf = (nickname: string) => avatarPicture(numberOf(nickname) % 1000)
export const logoPicture = (name: string) => addressOf('logo', name)
/** A film poster in portrait format. */
export const posterPicture = (title: string) => addressOf('poster', title)
export const iconPicture = (name: string, tone?: Tone) => addressOf('icon', name, tone ?? null)
/** A scannable QR code. */
export const codePicture = (text: string) => addressOf('code', text)
const wordsPicture = (what: 'banner' | 'tile') => ({ title, subtitle, tone, kind, icon, width, height }: Banner) =>
  addressOf(what, title, subtitle ?? null, tone ?? null, kind ?? null, width ?? null, height ?? null, ...icon ? [icon] : [])
export const bannerPicture = wordsPicture('banner')
/** A light tile of a picture cube, usually 340 wide. */
export const tilePicture = wordsPicture('tile')
/** A page's top background: `colour` behind the navigation bar, fading into the `page` colour below. */
export const backdropPicture = (colour: string, page: string) => addressOf('backdrop', colour, page)

function drawGoods(kind: GoodsKind, variant: number, colour: string, draw = goods[kind]): string {
  const pen = new Pen()
  const tint = tintOf(kind, variant, colour)
  return pen.picture(800, 800, studio(pen, tint, numberOf(kind) + variant) + draw(pen, tint))
}

function drawCode(text: string): string {
  const modules = encodeQR(text, 'raw', { border: 2 })
  const pen = new Pen()
  return pen.picture(600, 600, rect(0, 0, 600, 600, 0, '#ffffff') + group(`scale(${600 / modules.length})`, path(outline(modules), '#1d1a18')))
}

/** Accepts only "#rrggbb"; anything else gives the default colour. */
const colour = (value?: Argument) => (/^#[0-9a-f]{6}$/i.test(String(value)) ? String(value) : '#f6f5f3')

function drawBackdrop(top: string, page: string): string {
  const pen = new Pen()
  return pen.picture(750, 760, rect(0, 0, 750, 760, 0, top) +
    disc(640, 430, 270, pen.glow('#ffffff70', '#ffffff00')) + disc(90, 480, 210, pen.glow('#ffffff50', '#ffffff00')) +
    rect(0, 200, 750, 560, 0, pen.down(`${page}00`, page))).replace('<svg', '<svg preserveAspectRatio="none"') // Pages stretch it.
}

const words = (value?: Argument) => (value ?? '').toString().slice(0, 60)
const whole = (value?: Argument) => Math.abs(Math.trunc(Number(value))) % 1000 || 0
const side = (value?: Argument) => (typeof value === 'number' && value >= 40 && value <= 3000 ? value : undefined)

/** Drawings for the client's picture tables, by group. */
const groups: Record<string, Record<string, () => string>> = { shared, opening, activity, zone, school: { Bu_No_bg: shared.Bu_No_bg! } }

/** The SVG source of a picture in the client's picture tables; undefined if no drawing has that name. */
export function drawNamedPicture(address: string): string | undefined {
  const { what = '', details: [name] = [] } = orderOf(address) ?? {}
  return entryOf(entryOf(groups, what) ?? {}, words(name))?.()
}

/** The SVG source for any picture URL. Unknown names get a neutral placeholder. */
export function drawPicture(address: string): string {
  const tile = tileOf(address)
  if (tile) return drawMapTile(...tile)
  const named = drawNamedPicture(address)
  if (named) return named
  const { what, details: [first, second, third, fourth, fifth, sixth, seventh] } = orderOf(address) ?? { what: '', details: [] }
  switch (what) {
    case 'goods':
      if (isGoodsKind(first)) return drawGoods(first, whole(second), words(third))
      break
    case 'detail':
      if (isGoodsKind(first)) return drawDetail(first, whole(second))
      break
    case 'pack':
      return drawPack(words(first).slice(0, 24), words(second), words(third))
    case 'card':
      return drawCard(words(first).slice(0, 20), words(second), words(third).slice(0, 4))
    case 'scenery':
      return drawScenery(words(first))
    case 'estate':
      return drawEstate(words(first))
    case 'chargers':
      return drawChargers(words(first).slice(0, 20))
    case 'simCard':
      return drawGoods('phoneCard', whole(third), '', simCard(words(first).slice(0, 5), words(second).slice(0, 5)))
    case 'avatar':
      return drawAvatar(whole(first))
    case 'logo':
      return drawLogo(words(first))
    case 'poster':
      return drawPoster(words(first).slice(0, 12))
    case 'icon':
      return drawIcon(words(first), words(second))
    case 'code':
      return drawCode(words(first) || ' ')
    case 'banner':
    case 'tile':
      return (what === 'tile' ? drawTile : drawBanner)({
        title: words(first), subtitle: words(second), tone: words(third) as Tone, kind: isGoodsKind(fourth) ? fourth : undefined,
        width: side(fifth), height: side(sixth), icon: words(seventh),
      })
    case 'backdrop':
      return drawBackdrop(colour(first), colour(second))
  }
  const pen = new Pen()
  const tint = tintOf(address)
  return pen.picture(800, 800, studio(pen, tint, numberOf(address)) + group('translate(400 470) scale(1.500)', giftBox(pen, tint.main)))
}
