import { bannerPicture, iconPicture, marketplaceTones, tilePicture, type Banner } from '../../pictures'
import { webPage } from '../../server/webPage'

/** A page laid out by the operator. `data` stands here as a record and travels as JSON text. */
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

/** The elements of one page; their ids begin at `first` and are unique over all pages. */
export const numbered = (first: number, ...elements: [key: string, data: Settings][]): Element[] =>
  elements.map(([key, data], index) => ({ id: first + index, key, data }))

export const ground = (bg_color: string, ...pictures: string[]) => ({
  content_style: {
    bg_color, bg_image: { key: pictures.length ? 1 : 0, bg_image_arr: pictures.map(url => ({ bg_image: { url } })) },
  },
})

export const page = (url: string, params?: Settings) => ({ type: 0, url, ...params && { params } })
export const search = (keyword: string) => page('/search/goodslist/index?type=5', { keyword })
export const custom = (template_id: number) => page('/pages/custom/custom', { template_id })
/** The operator's people answer on a web page. */
export const customerService = { type: 1, url: webPage('在线客服') }

/** White, with round corners, in line with everything else on the page. */
export const card = { bg_color: '#ffffff', margin_top: 10, margin_left_and_right: 12, border_radio_top: 12, border_radio_bottom: 12 }
/** A heading and the rest of its card. */
export const cardTitle = { ...card, border_radio_bottom: 0, padding_top: 14, padding_bottom: 2, padding_left_and_right: 14 }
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

export interface Button { text: string; icon: string; link: Settings; mark?: string }

export function buttons(rows: number, columns: number, list: Button[], style: Settings = {}): Settings {
  return {
    content: {
      content_arr: list.map(({ text, icon, link, mark }) => ({
        text, link, image: { url: iconPicture(icon, marketplaceTones[text]) }, show: { key: 1 },
        mark: mark ? { key: 2, text: mark, text_color: '#ffffff', bg_color: '#f03a17' } : { key: 1 },
      })),
    },
    element_style: { line_num: rows, line_size: columns, progress_bg_color: '#f3e9e2', progress_main_color: '#f2590d' },
    content_style: { ...card, button_size: 46, button_type: 0, text_color: '#3a332e', ...style },
  }
}

/** A heading; `more` leads on. */
export function title(show_text: string, more?: [text: string, link: Settings], style: Settings = {}): Settings {
  return {
    content_style: {
      margin_top: 16, margin_left_and_right: 12, padding_top: 4, padding_bottom: 4, ...style,
      title: { show_text, text_color: '#231f1c', font_weight: 2, font_size: 17, icon: {}, icon_color: '' },
      more: more
        ? { key: 1, text: more[0], text_color: '#756d67', icon: icon('arrow', 12), icon_color: '#756d67' }
        : { key: 2 },
      link: more?.[1] ?? {},
    },
    element_style: { style: 1 },
  }
}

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

/** How goods stand in a group or a list. `list_type`: 1 two a row, 2 three, 3 one with its text beside it, 4 one large. */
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
