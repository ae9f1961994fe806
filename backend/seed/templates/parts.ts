import { bannerPicture, iconPicture, marketplaceTones, tilePicture, type Banner, type Tone } from '../../pictures'
import { webPage } from '../../server/webPage'

/** A page laid out by the operator. An element's `data` is stored as an object and sent as a JSON string. */
export interface Template {
  global: Record<string, unknown>
  elements: Element[]
}

export interface Element {
  id: number
  key: string
  data: Record<string, unknown>
}

type Settings = Record<string, unknown>
export type Link = Settings
type Block = [key: string, data: Settings]

/** The template ids of the operator's custom pages. */
export const customPages = {
  festival: 1, welfare: 2, listBlocks: 3, localLife: 4, services: 5, schemes: 6, orders: 7, tasks: 8,
  creditCards: 9, freeMeals: 10,
}

/** The elements of one page; their ids begin at `first` and are unique over all pages. */
export const numbered = (first: number, ...elements: Block[]): Element[] =>
  elements.map(([key, data], index) => ({ id: first + index, key, data }))

export const ground = (bg_color: string, ...pictures: string[]) => ({
  content_style: {
    bg_color, bg_image: { key: pictures.length ? 1 : 0, bg_image_arr: pictures.map(url => ({ bg_image: { url } })) },
  },
})

export const page = (url: string, params?: Settings) => ({ type: 0, url, ...params && { params } })
export const search = (keyword: string) => page('/search/goodslist/index?type=5', { keyword })
export const custom = (template_id: number) => page('/pages/custom/custom', { template_id })
/** Customer service is a web page. */
export const customerService = { type: 1, url: webPage('在线客服') }

/** A white card with rounded corners, aligned with the page's other blocks. */
export const card = { bg_color: '#ffffff', margin_top: 10, margin_left_and_right: 12, border_radio_top: 12, border_radio_bottom: 12 }
/** A card's heading, and the body below it. */
export const cardTitle = { ...card, border_radio_bottom: 0, padding_top: 14, padding_bottom: 2 }
export const cardEnd = { ...card, margin_top: 0, border_radio_top: 0 }

export const banner = (picture: Banner) => ({
  url: bannerPicture(picture), size: [picture.width ?? 750, picture.height ?? 320],
})

export const icon = (font_class: string, font_size: number, font_file = 'van') => ({ font_file, font_class, font_size })

export function slider(slides: [picture: Banner, link: Settings][], style: Settings = {}, look: Settings = {}): Settings {
  return {
    content: { content_arr: slides.map(([picture, link]) => ({ bg_image: { image: banner(picture), link } })) },
    element_style: { speed: 4, style: 1, position: 2, default_color: '#ffffff80', checked_color: '#ffffff', ...look },
    content_style: { margin_left_and_right: 12, border_radio_top: 12, border_radio_bottom: 12, ...style },
  }
}

export interface Button { text: string; icon: string; link: Settings; mark?: string; tone?: Tone }

export function buttons(rows: number, columns: number, list: Button[], style: Settings = {}): Settings {
  return {
    content: {
      content_arr: list.map(({ text, icon, link, mark, tone }) => ({
        text, link, image: { url: iconPicture(icon, tone ?? marketplaceTones[text]) }, show: { key: 1 },
        mark: mark ? { key: 2, text: mark, text_color: '#ffffff', bg_color: '#f03a17' } : { key: 1 },
      })),
    },
    element_style: { line_num: rows, line_size: columns, progress_bg_color: '#f3e9e2', progress_main_color: '#f2590d' },
    content_style: { ...card, button_size: 46, button_type: 0, text_color: '#3a332e', ...style },
  }
}

/** A heading, with an optional "more" link. */
export function title(show_text: string, more?: [text: string, link: Settings], style: Settings = {}): Settings {
  return {
    content_style: {
      margin_top: 16, padding_top: 4, padding_bottom: 4, ...style,
      title: { show_text, text_color: '#231f1c', font_weight: 2, font_size: 17, icon: {}, icon_color: '' },
      more: more
        ? { key: 1, text: more[0], text_color: '#756d67', icon: icon('arrow', 12), icon_color: '#756d67' }
        : { key: 2 },
      link: more?.[1] ?? {},
    },
    element_style: { style: 1 },
  }
}

/** A white title bar with a back button, and optionally one icon at its right. */
export const head = (text: string, right?: { icon: string; link: Link }): Block => ['CustomHead', {
  content: {
    title_text: { key: 1, text, text_color: '#231f1c', font_weight: 2, font_size: 17, position: 2 },
    left_icon: { key: 1, left_icon_arr: [{ icon: icon('arrow-left', 22), icon_color: '#231f1c', link: { type: 6, url: 'goback' } }] },
    right_icon: right ? { key: 1, right_icon_arr: [{ icon: icon(right.icon, 22), icon_color: '#231f1c', link: right.link }] } : { key: 0 },
  },
  element_style: { style: 1 },
  content_style: { bg_color: '#ffffff' },
}]

type Entry = [text: string, icon: string, link: Link, tone?: Tone]

/** A card with a heading and as many rows of five buttons as its entries need. */
export const buttonCard = (heading: string, entries: Entry[], more?: [text: string, link: Link]): Block[] => [
  ['TitleBar', title(heading, more, cardTitle)],
  ['ButtonGroup', buttons(
    Math.ceil(entries.length / 5), 5, entries.map(([text, icon, link, tone]) => ({ text, icon, link, tone })),
    { ...cardEnd, button_size: 42 },
  )],
]

/** Space below the last card of a page. */
export const spacer: Block = ['Blank', { content_style: { height: 12 } }]

export const cube = (key: number, pictures: [picture: Banner, link: Settings][], style: Settings = {}): Settings => ({
  element_style: {
    layout: {
      key,
      image_arr: pictures.map(([picture, link]) => ({
        image: { url: tilePicture(picture), size: [picture.width ?? 340, picture.height ?? 340] }, link,
      })),
    },
  },
  content_style: {
    margin_top: 10, margin_left_and_right: 12, padding: 8, image_border_radio_top: 12, image_border_radio_bottom: 12, ...style,
  },
})

/**
 * Settings of a goods group or list. `list_type`: 1 two columns, 2 three columns, 3 one per row with text beside it, 4 one large per row.
 */
export const goods = (
  { list_type = 1, show_type = 1, goods_type = 1, ...more }: { list_type?: number; show_type?: number; goods_type?: number } & Settings,
  style: Settings = {},
): Settings => ({
  global_element: { list_type, show_type, goods_type },
  ...more,
  content_style: {
    margin_left_and_right: 12, padding: 8, border_radius: 12, image_radius: 8, goods_color: '#ffffff', title_color: '#231f1c',
    sell_price_color: { key: 1, color: '#f03a17' },
    line_price_color: { key: 0 },
    goods_sales: { key: 1, color: '#756d67', text: '已售' },
    ...style,
  },
})
