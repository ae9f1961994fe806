/** A page laid out by the operator. `data` stands here as a record and travels as JSON text. */
export interface Template {
  global: Record<string, unknown>
  elements: { id: number; key: string; data: Record<string, unknown> }[]
}

const plain = (): Template => ({
  global: { content_style: { bg_color: '#f5f6f8', bg_image: { key: 0, bg_image_arr: [] } } },
  elements: [],
})

/** Templates by page type (16 home, 17 mine) or, for custom pages and menu tabs, by page type and template id. */
export function seedTemplates(): Record<string, Template> {
  return { '16': plain(), '17': plain() }
}
