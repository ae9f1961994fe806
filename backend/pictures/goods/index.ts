/*
 * Merges the product drawings of all shelves into one lookup by kind, and derives the kind type,
 * its runtime check and the way back to a shelf from the same objects.
 */
import { appliances } from './appliances'
import { baby } from './baby'
import { beauty } from './beauty'
import { clothing } from './clothing'
import { digital } from './digital'
import { food } from './food'
import { home } from './home'
import { cards, local } from './local'
import type { Drawing } from './shelf'
import { sport } from './sport'

export const shelves = { digital, home, beauty, clothing, food, baby, sport, appliances, local, cards }
export type Shelf = keyof typeof shelves

/**
 * If two shelves shared a key, the later spread would win here, while shelfOf would return the
 * earlier shelf.
 */
export const goods = { ...digital, ...home, ...beauty, ...clothing, ...food, ...baby, ...sport, ...appliances, ...local, ...cards } satisfies Record<string, Drawing>

export type GoodsKind = keyof typeof goods
/**
 * Object.hasOwn rejects inherited names such as "toString", which a plain `in` test would accept
 * from an address.
 */
export const isGoodsKind = (kind: unknown): kind is GoodsKind => typeof kind === 'string' && Object.hasOwn(goods, kind)
export const shelfOf = (kind: GoodsKind) => (Object.keys(shelves) as Shelf[]).find(shelf => kind in shelves[shelf])!
