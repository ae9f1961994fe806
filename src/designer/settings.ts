import type { CSSProperties } from 'vue'
import { px, u } from '@/common/units'

/** The parts that most elements' settings have. A few elements name further ones. */
type Part = 'content' | 'element_style' | 'content_style'
type Settings<Parts> =
  & { [Name in Part]: Name extends keyof Parts ? Partial<Parts[Name]> : Record<string, never> }
  & { [Name in Exclude<keyof Parts, Part>]?: Partial<Parts[Name]> }

/** Numbers that operators set arrive as numbers or as their digits. */
export type Numeral = number | string

/**
 * An element's settings, read once when its block is created. Any of them can be missing,
 * and settings that can't be read at all give an empty block.
 */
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

/** Room, ground and corners of a block; what overflows the corners is cut. */
export function frameStyle(style: Partial<FrameStyle>): CSSProperties {
  const side = px(style.margin_left_and_right)
  return {
    margin: `${px(style.margin_top)} ${side} ${px(style.margin_bottom)}`,
    borderRadius: radii(style.border_radio_top, style.border_radio_bottom),
    background: style.bg_color,
    overflow: 'hidden',
  }
}

/** The inner spaces that many blocks add to their frame. */
export interface PaddingStyle {
  padding_top: Numeral
  padding_bottom: Numeral
  padding_left_and_right: Numeral
}

export const paddingStyle = (style: Partial<PaddingStyle>): CSSProperties => ({
  padding: `${px(style.padding_top)} ${px(style.padding_left_and_right)} ${px(style.padding_bottom)}`,
})

/** A picture of the settings, with its width and height in any unit. */
export interface SettingsPicture {
  url: string
  size?: [Numeral, Numeral]
}

/** Width by height, to two decimals; nothing for a picture without a size. */
export function ratioOf(picture: SettingsPicture | undefined): number | undefined {
  const [width, height] = (picture?.size ?? []).map(Number)
  const ratio = Math.round((width! / height!) * 100) / 100
  return Number.isFinite(ratio) && ratio > 0 ? ratio : undefined
}

/** How high a carousel is that is `width` wide: as its first picture asks for, but at least `least` units of the screen. */
export function carouselHeight(first: SettingsPicture | undefined, width: string, least: number): string {
  const ratio = ratioOf(first)
  return ratio ? `max(${u(least)}, calc(${width} / ${ratio}))` : u(least)
}

/** How wide the screen is between a block's side margins; it stands in a `calc()`. */
export const widthBetween = (...sides: (Numeral | undefined)[]) => `(var(--frame)${sides.map(side => ` - 2 * ${px(side)}`).join('')})`
