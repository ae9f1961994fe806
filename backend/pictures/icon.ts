/*
 * Draws a 120 by 120 icon from its name. The name is tried as a tab icon, then as a line icon,
 * then as a state picture; whatever is left becomes a glyph on a coloured ground, or its first
 * letter if no glyph is known. A tone overrides the default colour, except for state pictures,
 * which take none.
 */
import { coloursOf } from './banner'
import { glyphNames, glyphOf } from './glyphs'
import { outlines } from './outlines'
import { bold, centred, darker, entryOf, group, lighter, path, Pen, rect, stroke, text } from './paint'
import { states } from './states'

/** Tab bar icons: outlines, filled with colour when the tab is active. */
const tabs: Record<string, [outline: string, detail: string]> = {
  home: ['M60 24l38 32v34q0 8-8 8H30q-8 0-8-8V56z', 'M48 78q12 9 24 0'],
  category: ['M30 24h16q8 0 8 8v14q0 8-8 8H30q-8 0-8-8V32q0-8 8-8zM74 24h16q8 0 8 8v14q0 8-8 8H74q-8 0-8-8V32q0-8 8-8zM30 66h16q8 0 8 8v14q0 8-8 8H30q-8 0-8-8V74q0-8 8-8zM82 66a15 15 0 1 1-.1 0z', ''],
  cart: ['M36 38h64l-10 36H46zM20 26h12l4 12', 'M50 92h.1M82 92h.1'],
  mine: ['M60 22a19 19 0 1 1-.1 0zM24 98q0-30 36-30t36 30z', 'M50 85q10 8 20 0'],
  message: ['M30 26h60q10 0 10 10v38q0 10-10 10H66L48 98V84H30q-10 0-10-10V36q0-10 10-10z', 'M44 56q16 14 32 0'],
  discover: ['M60 20a40 40 0 1 1-.1 0z', 'M74 46l-8 20-20 8 8-20z'],
  shop: ['M28 24h64l10 26q0 14-14 14t-14-10q-2 10-14 10T46 54q0 10-14 10T18 50zM30 66v30h60V66', 'M52 80h16'],
}

export const iconNames = [...glyphNames, ...Object.keys(tabs).flatMap(name => [`tab-${name}`, `tab-${name}-active`]), ...Object.keys(outlines).map(name => `line-${name}`), ...Object.keys(states)]

function drawTab([outline, detail]: [string, string], active: boolean, tone: string): string {
  const pen = new Pen()
  const [deep, soft] = coloursOf(tone || 'red', '')
  const colour = pen.slant(soft, deep)
  return pen.picture(120, 120, active
    ? stroke(outline, colour, 7, `style="fill:${colour}"`) + stroke(detail, '#ffffff', detail.endsWith('.1') ? 13 : 7).replace('#ffffff', detail.endsWith('.1') ? deep : '#ffffff')
    : stroke(outline, '#8a90a0', 7) + stroke(detail, '#8a90a0', detail.endsWith('.1') ? 13 : 7))
}

function drawOutline([ink, accent]: [string, string], tone: string): string {
  return new Pen().picture(120, 120, stroke(ink, '#3a332e', 5.5) + stroke(accent, coloursOf(tone || 'orange', '')[0], 5.5))
}

export function drawIcon(name: string, tone: string): string {
  // Accepts "tab-home-active" as well as "TabHomeActive". The lazy group leaves a final "active"
  // to the last one. A word like "table" also matches, as "le", but finds no tab and falls
  // through.
  const [, tabName, active] = /^tab-?([a-z]+?)(-?active)?$/i.exec(name) ?? []
  const tab = tabName && entryOf(tabs, tabName.toLowerCase())
  if (tab) return drawTab(tab, !!active, tone)
  const outline = name.startsWith('line-') && entryOf(outlines, name.slice(5))
  if (outline) return drawOutline(outline, tone)
  const state = entryOf(states, name)
  if (state) return state()
  const pen = new Pen()
  // An unknown name leaves both undefined, so without a tone coloursOf has just the name to go by.
  const [usual, glyph] = glyphOf(name) ?? []
  const [deep, soft] = coloursOf(tone || usual, name)
  const ground = pen.slant(lighter(soft, 0.12), deep)
  // The glyph is painted twice: first a copy with its white darkened, 3 lower and at 16% opacity,
  // as a shadow. Spreading the name splits it by code point, so a letter stored as a surrogate
  // pair stays whole.
  return pen.picture(120, 120, rect(5, 5, 110, 110, 38, ground) + path('M5 56V43A38 38 0 0 1 43 5h34a38 38 0 0 1 32 17Q84 58 40 58 20 58 5 56z', '#ffffff', 'opacity=".13"') +
    (glyph ? group('translate(0 3)', glyph(darker(deep, 0.3)).replaceAll(/#ffffff|#fff/g, darker(deep, 0.3)).replace(/^/, '<g opacity=".16">') + '</g>') + glyph(deep)
      : text([...name][0]?.toUpperCase() ?? '', 60, 79, 54, '#ffffff', `${bold} ${centred}`)))
}
