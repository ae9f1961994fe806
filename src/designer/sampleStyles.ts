/** Sample settings that several blocks share. They hold each field that the backend's designer can set, and no other. */

export const page = (url: string) => ({ type: 0, url })
export const icon = (font_class: string, font_size: number, font_file = 'van-icon') => ({ font_file, font_class, font_size })

/** A frame that lies directly on the page, a white card, and a coloured one with uneven margins and corners. */
export const bare = {
  bg_color: '', margin_top: 10, margin_left_and_right: 12, margin_bottom: 0, border_radio_top: 0, border_radio_bottom: 0,
}
export const card = { ...bare, bg_color: '#ffffff', border_radio_top: 12, border_radio_bottom: 12 }
export const coloured = {
  bg_color: '#e6f2ee', margin_top: 20, margin_left_and_right: 0, margin_bottom: 10, border_radio_top: 24, border_radio_bottom: 0,
}

/** The settings of the card lists. `screen_type` 1 shows their filters. */
const plainList = {
  ...bare, bg_color: '#f6f5f3', margin_top: 0, margin_left_and_right: 0, border_radio_top: 12, border_radio_bottom: 12,
  padding_top: 10, padding_left_and_right: 12, padding_bottom: 0, padding: 10, screen_type: 1,
}
export const colouredList = {
  ...coloured, margin_left_and_right: 12, padding_top: 16, padding_left_and_right: 8, padding_bottom: 6, padding: 4, screen_type: 0,
}
export const bothLists = [{ content_style: plainList }, { content_style: colouredList }]
