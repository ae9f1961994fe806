/** One element of a page as the operator has laid it out. */
export interface TemplateElement {
  id: string | number
  /** Which block draws it. */
  key: string
  /** The block's settings as JSON text. */
  data: string
}

export interface PageGlobal {
  content_style?: {
    bg_color?: string
    /** With `key` 1 the pictures stand behind the blocks, one below the other. */
    bg_image?: { key?: number | string; bg_image_arr?: { bg_image?: { url?: string } }[] }
  }
}

/** What the backend sends for a page. */
export interface TemplateReply {
  global: { data: string }
  elements: TemplateElement[]
}

export interface PageTemplate {
  global: PageGlobal
  elements: TemplateElement[]
}

/** Nothing when the page's own settings can't be read: then there is no page to show. */
export function readTemplate({ global, elements }: TemplateReply): PageTemplate | undefined {
  try {
    return { global: JSON.parse(global.data) as PageGlobal, elements: elements ?? [] }
  } catch {
    return undefined
  }
}
