import { get, joined } from '@/api'
import { useLoaded } from '@/common/loaded'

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

/** The pages that have a template; custom pages and tabs of the category menu have one for each `template_id`. */
const pageTypes = { home: 16, mine: 17, custom: 8, tab: 18 } as const

interface TemplateOptions {
  id?: string | number
  /** Takes the place of an equal request under way, which may be one of an ended session. */
  fresh?: boolean
}

/** A page as its operator has laid it out; whoever asks for the same one at the same time shares the request. */
export function useTemplate(page: keyof typeof pageTypes, { id = '', fresh = false }: TemplateOptions = {}) {
  const fields = { page_type: pageTypes[page], is_audit: 0, template_id: id }
  return useLoaded<TemplateReply, PageTemplate>(quiet => (fresh
    ? get<TemplateReply>('getMpTemplate', fields, quiet)
    : joined<TemplateReply>('get', 'getMpTemplate', fields, quiet)), readTemplate)
}
