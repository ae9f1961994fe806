import { ref, type CSSProperties, type Ref } from 'vue'
import { px, u } from '@/common/units'

/** The sections that most elements' settings have. A few elements have more. */
type Part = 'content' | 'element_style' | 'content_style'
type Settings<Parts> =
  & { [Name in Part]: Name extends keyof Parts ? Partial<Parts[Name]> : Record<string, never> }
  & { [Name in Exclude<keyof Parts, Part>]?: Partial<Parts[Name]> }

/** Numbers set by operators arrive as numbers or numeric strings. */
export type Numeral = number | string

/** Parses settings, which are sent as JSON text. Fields that are null count as missing. Throws if the text isn't JSON. */
export const parseSettings = (text: string) => JSON.parse(text, (_, value: unknown) => value ?? undefined) as unknown

/** A list in the settings, without entries that are null. Some backends send "" for an empty list. */
export const listOf = <Item>(list: readonly Item[] | null | undefined): NonNullable<Item>[] =>
  (Array.isArray(list) ? list.filter(item => item !== null && item !== undefined) : [])

/** Some backends send "" or [] for an empty record. */
const recordOf = (record: unknown) => (typeof record === 'object' && !Array.isArray(record) ? record : {})

/** Parses an element's settings, once, when its block is created. Any setting can be missing; invalid JSON gives an empty block. */
export function parseElement<Parts extends object>(data: string): Settings<Parts> {
  let settings: Partial<Settings<Parts>> | undefined
  try {
    settings = parseSettings(data) as typeof settings
  } catch {
    console.error('An element has settings that are no JSON')
  }
  return {
    ...settings,
    content: recordOf(settings?.content),
    element_style: recordOf(settings?.element_style),
    content_style: recordOf(settings?.content_style),
  } as Settings<Parts>
}

/** A distance in the settings. If it is missing, the block uses its own: a missing distance is not 0. */
export function spaceOf(space: Numeral | undefined, own: number): number {
  const number = Number.parseFloat(String(space))
  return Number.isFinite(number) ? number : own
}

/** Like `spaceOf`, for the size of something that has to be visible, such as a text or a picture. It can't be 0. */
export const sizeOf = (size: Numeral | undefined, own: number): number => spaceOf(size, own) || own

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

/** Width / height to two decimals; 0 if that isn't known. */
function ratioOf(size: readonly Numeral[]): number {
  const [width, height] = size.map(Number)
  const ratio = Math.round((width! / height!) * 100) / 100
  return Number.isFinite(ratio) ? ratio : 0
}

/** A picture's aspect ratio. Without a size in its settings it is `meanwhile` until the picture has loaded, and is then measured. */
export function useRatio(picture: SettingsPicture | undefined, meanwhile: number): Readonly<Ref<number>> {
  const known = ratioOf(listOf(picture?.size))
  const ratio = ref(known || meanwhile)
  if (!known && picture?.url) {
    const image = new Image()
    image.onload = () => (ratio.value = ratioOf([image.naturalWidth, image.naturalHeight]) || meanwhile)
    image.src = picture.url
  }
  return ratio
}

/** The CSS height of a carousel of this `width`: from its first picture's aspect ratio, but at least `least` design units. */
export const carouselHeight = (ratio: number, width: string, least: number) => `max(${u(least)}, calc(${width} / ${ratio}))`

/** The screen width minus a block's side margins, for use inside `calc()`. */
export const widthBetween = (...sides: (Numeral | undefined)[]) => `(var(--frame)${sides.map(side => ` - 2 * ${px(side)}`).join('')})`
