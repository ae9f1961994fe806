/** Sample settings for the card lists. */
export const plain = {
  screen_type: 1, bg_color: '#f6f5f3', padding_top: 10, padding_left_and_right: 12, padding: 10, border_radio_top: 12, border_radio_bottom: 12,
}

/** A variant with every setting changed. */
export const dressed = {
  screen_type: 0, bg_color: '#e6f2ee', margin_top: 10, margin_left_and_right: 12, margin_bottom: 10,
  padding_top: 16, padding_left_and_right: 8, padding_bottom: 6, padding: 4, border_radio_top: 24, border_radio_bottom: 0,
}

export const bothLooks = [{ content_style: plain }, { content_style: dressed }]
