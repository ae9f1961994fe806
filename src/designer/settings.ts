import type { CSSProperties } from 'vue'
import { px, u } from '@/common/units'

/** The sections that most elements' settings have. A few elements have more. */
type Part = 'content' | 'element_style' | 'content_style'
type Settings<Parts> =
  & { [Name in Part]: Name extends keyof Parts ? Partial<Parts[Name]> : Record<string, never> }
  & { [Name in Exclude<keyof Parts, Part>]?: Partial<Parts[Name]> }

/** Numbers set by operators arrive as numbers or numeric strings. */
export type Numeral = number | string

/** Parses an element's settings, once, when its block is created. Any setting can be missing; invalid JSON gives an empty block. */
export function parseElement<Parts extends object>(data: string): Settings<Parts> {
  let settings: Partial<Settings<Parts>> | null = null
  try {
    settings = JSON.parse(data)
  } catch {
    console.error('An element has settings that are no JSON')
  }
  return {
    ...settings,
    content: settings?.content ?? {},
    element_style: settings?.element_style ?? {},
    content_style: settings?.content_style ?? {},
  } as Settings<Parts>
}

/** The frame that nearly every block has. All sizes are px. */
export interface FrameStyle {
  bg_color: string
  margin_top: Numeral
  margin_bottom: Numeral
  margin_left_and_right: Numeral
  border_radio_top: Numeral
  border_radio_bottom: Numeral
}

export const radii = (top?: Numeral, bottom?: Numeral) => `${px(top)} ${px(top)} ${px(bottom)} ${px(bottom)}`

/** A block's margins, background and corner radii. Overflow is clipped. */
export function frameStyle(style: Partial<FrameStyle>): CSSProperties {
  const side = px(style.margin_left_and_right)
  return {
    margin: `${px(style.margin_top)} ${side} ${px(style.margin_bottom)}`,
    borderRadius: radii(style.border_radio_top, style.border_radio_bottom),
    background: style.bg_color,
    overflow: 'hidden',
  }
}

/** The padding that many blocks add to their frame. */
export interface PaddingStyle {
  padding_top: Numeral
  padding_bottom: Numeral
  padding_left_and_right: Numeral
}

export const paddingStyle = (style: Partial<PaddingStyle>): CSSProperties => ({
  padding: `${px(style.padding_top)} ${px(style.padding_left_and_right)} ${px(style.padding_bottom)}`,
})

/** A picture in the settings, with its width and height in any unit. */
export interface SettingsPicture {
  url: string
  size?: [Numeral, Numeral]
}

/** The aspect ratio (width / height) to two decimals; undefined for a picture without a size. */
export function ratioOf(picture: SettingsPicture | undefined): number | undefined {
  const [width, height] = (picture?.size ?? []).map(Number)
  const ratio = Math.round((width! / height!) * 100) / 100
  return Number.isFinite(ratio) && ratio > 0 ? ratio : undefined
}

/** The CSS height of a carousel of this `width`: from its first picture's aspect ratio, but at least `least` design units. */
export function carouselHeight(first: SettingsPicture | undefined, width: string, least: number): string {
  const ratio = ratioOf(first)
  return ratio ? `max(${u(least)}, calc(${width} / ${ratio}))` : u(least)
}

/** The screen width minus a block's side margins, for use inside `calc()`. */
export const widthBetween = (...sides: (Numeral | undefined)[]) => `(var(--frame)${sides.map(side => ` - 2 * ${px(side)}`).join('')})`
